export { createCloudBackups } from './createCloudBackups'
export { type CloudBackupEntry, syncBackupStorage } from './syncBackupStorage'
export { scheduleTelemetryFlush } from './syncTelemetry'
