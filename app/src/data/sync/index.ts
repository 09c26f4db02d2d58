export { type EntityDefinition, entityKey, entityRegistry, findEntity } from './entityRegistry'
export { type EnqueueOptions, syncEngine } from './syncEngine'
export { SYNC_EVENTS, SYNC_STATUS, type SyncEvent, type SyncStatus, syncEngineState } from './syncEngineState'
