export type { ComparedPage, CompareReply, CompareRequest, ShownPair } from './compare.worker'
export type { Place } from './findPlaces'
export { openCompareWorker } from './openCompareWorker'
export { summarizePageDiffs } from './summarizePageDiffs'
