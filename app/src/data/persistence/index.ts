export {
  type StorageEnvelope,
  type UnwrappedEnvelope,
  unwrapStorageEnvelope,
  wrapInEnvelope,
} from './envelope'
export {
  countDatabaseRows,
  databaseHasRows,
  EmptiedDatabaseError,
  type MainDatabase,
  openMainDatabase,
  type ReadRecord,
  readChanges,
  readPrimaryState,
  readRecordsOf,
  readRevision,
  readStoredState,
  removePrimaryRecord,
  type StoredState,
  UnknownLayoutError,
  type WriteOptions,
  writeStateChanges,
} from './indexedDb'
export {
  deleteBackupFile,
  hasPrivateFiles,
  listBackupFiles,
  readBackupFile,
  readFromOpfsFile,
  readOpfsBackupMetadata,
  rotateOpfsBackup,
  writeCeiling,
  writeCompressedOpfsFile,
} from './opfs'
export { applyStateChanges, compareStates, isRecordList, type StateChange, storedValue } from './stateChanges'
