export { NotificationPanel } from './NotificationPanel'
