export { fetchCloudNotifications } from './fetchCloudNotifications'
export { fromRow } from './notificationRow'
export {
  deleteNotificationFromCloud,
  pushNotificationToCloud,
  type SyncResult,
  syncArchiveStatus,
  syncReadStatus,
} from './notificationSync'
export {
  batchArchiveOldNotifications,
  batchSyncArchiveStatus,
  batchSyncReadStatus,
} from './notificationSyncBatch'
