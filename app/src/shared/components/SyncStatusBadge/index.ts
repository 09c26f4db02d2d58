export { SyncStatusBadge } from './SyncStatusBadge'
