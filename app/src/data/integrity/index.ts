// Whether the data on this device is whole, and safe from being cleared.

export * from './dataIntegrityService'
export {
  askForPersistentStorage,
  isClearedBySafari,
  lookForPersistentStorage,
  type PersistenceAnswer,
  requestPersistentStorage,
  retryPersistentStorage,
} from './persistentStoragePromoter'
export { assessStoragePersistence, detectPrivateMode, trackSession } from './privacyModeDetector'
export type { ReferenceOptions } from './referenceExamination'
export {
  getStorageHealth,
  getStorageQuota,
  QUOTA_WARNING_THRESHOLD,
  type StorageHealth,
} from './storageHealthService'
