export type { AppNotification } from '@/types'
export { applyRemoteNotificationPrefs } from './applyRemoteNotificationPrefs'
export { sendUnsent, setMirrorAccount } from './cloudMirror'
export { enqueueEmailNotification } from './emailQueue'
export { groupSimilarNotifications } from './groupSimilarNotifications'
export { mutedIn, type NewsChannel, withMuted } from './mutedKinds'
export { countUnread, followNotifications, notificationCenterService } from './notificationCenterService'
export {
  isInTab,
  type NewsTab,
  type NotificationCategory,
  newsTabs,
  notificationCategories,
  typeConfig,
} from './notificationConfig'
export { routeForNotification } from './routeForNotification'
export { wordingOf } from './words'
