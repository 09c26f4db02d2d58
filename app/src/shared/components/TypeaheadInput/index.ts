export { type Suggestion, TypeaheadInput } from './TypeaheadInput'
export * from './typeaheadHelpers'
