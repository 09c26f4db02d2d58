export { type RememberedItem, rememberItem, useRememberedItems } from './itemMemory'
export type { HistoryEntry } from './projectHistory'
export * from './projectStore'
export { createFromTemplate, saveAsTemplate } from './projectTemplates'
