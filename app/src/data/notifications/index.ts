export type { AppNotification } from './appNotification'
export { followNotifications, notificationCenterService } from './notificationCenterService'
export { routeForNotification } from './routeForNotification'
