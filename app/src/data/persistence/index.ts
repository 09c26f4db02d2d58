export { countDatabaseRows, databaseHasRows } from './countRows'
export {
  type StorageEnvelope,
  type UnwrappedEnvelope,
  unwrapStorageEnvelope,
  wrapInEnvelope,
} from './envelope'
export { compressJson, decompressText } from './gzip'
export {
  EmptiedDatabaseError,
  type LeavingEdit,
  type LeftInDatabase,
  type MainDatabase,
  openMainDatabase,
  type ReadRecord,
  readChanges,
  readLeavingEdits,
  readPrimaryState,
  readRecordsOf,
  readSaveMark,
  readStoredState,
  removePrimaryRecord,
  type SaveMark,
  type StoredReader,
  type StoredState,
  UnknownLayoutError,
  type WriteOptions,
  type Written,
  writeLeavingEdits,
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
