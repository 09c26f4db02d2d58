export { useComputedEntries } from './useComputedEntries'
