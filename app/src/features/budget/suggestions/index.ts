export type { Suggestion } from './createSuggestions'
export { boughtRowsOf, rentedRowsOf } from './gearRows'
export type { BudgetRecords } from './records'
export { suggestAmounts } from './suggestAmounts'
