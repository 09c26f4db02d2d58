export type { HistoryEntry } from './projectHistory'
export * from './projectStore'
