export type { AppNotification } from '@/types'
export { groupSimilarNotifications } from './groupSimilarNotifications'
export { followNotifications, notificationCenterService } from './notificationCenterService'
export { routeForNotification } from './routeForNotification'
