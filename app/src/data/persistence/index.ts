// Reads and writes the device’s storage: database, files, compressed copies.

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
  readChanges,
  readLeavingEdits,
  readPrimaryState,
  readRecordsOf,
  readSaveMark,
  removePrimaryRecord,
  type SaveMark,
  type StoredState,
  UnknownLayoutError,
  writeLeavingEdits,
} from './indexedDb'
export {
  deleteBackupFile,
  hasPrivateFiles,
  listBackupFiles,
  readFromOpfsFile,
  readOpfsBackupMetadata,
  rotateOpfsBackup,
  writeCeiling,
  writeCompressedOpfsFile,
} from './opfs'
export { applyStateChanges, compareStates, isRecordList, type StateChange, storedValue } from './stateChanges'
export {
  type ReadRecord,
  type StoredReader,
  type WriteOptions,
  type Written,
  writeStateChanges,
} from './writeState'
