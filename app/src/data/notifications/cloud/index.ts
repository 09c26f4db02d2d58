export { fetchCloudNotifications } from './fetchCloudNotifications'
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
  getNotificationStats,
} from './notificationSyncBatch'
