export { amountField } from './amountField'
export { personalRanker } from './personalRanker'
export type { SearchHit } from './recordIndex'
export {
  type FieldMatch,
  fieldMatcher,
  type SearchKind,
  type SearchResult,
  type SearchSurroundings,
  searchKind,
} from './searchKind'
export type { FoundSuggestion, SearchCatalog } from './searchMessages'
export {
  findMeant,
  longestQuery,
  prepareSearch,
  type SearchAnswer,
  type Searched,
  searchRecords,
} from './searchRecords'
export {
  indexSearchCatalog,
  indexSearchCategories,
  isSearchWorkerAvailable,
  searchInWorker,
  suggestInWorker,
} from './searchWorkerClient'
