export * from './dataIntegrityService'
export {
  type PersistenceAnswer,
  requestPersistentStorage,
  retryPersistentStorage,
} from './persistentStoragePromoter'
export { assessStoragePersistence, detectPrivateMode, trackSession } from './privacyModeDetector'
export {
  getStorageHealth,
  getStorageQuota,
  getSyncQueueStatus,
  QUOTA_WARNING_THRESHOLD,
  type StorageHealth,
  type SyncQueueStatus,
} from './storageHealthService'
