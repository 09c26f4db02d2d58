export { createDatabase, type Database } from './database'
export { type StorageEnvelope, unwrapStorageEnvelope, wrapInEnvelope } from './envelope'
export {
  databaseHasRows,
  type ReadRecord,
  readChanges,
  readPrimaryState,
  readStoredState,
  removePrimaryRecord,
  type StoredState,
  writeStateChanges,
} from './indexedDb'
export { applyStateChanges, compareStates, type StateChange } from './stateChanges'
