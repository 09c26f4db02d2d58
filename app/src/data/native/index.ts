export { clipboardService, writeText } from './clipboardService'
export { HAPTIC_ERROR, HAPTIC_LIGHT, HAPTIC_SUCCESS, HAPTIC_WARNING, haptic } from './haptics'
export { nativeReminderBridge } from './nativeReminderBridge'
export { getNetworkStatus, type NetworkStatus, onNetworkStatusChange } from './networkStatus'
export {
  applyStagedUpdate,
  checkForOtaUpdate,
  type OtaManifest,
  rejectAppliedBundle,
  runOtaCycle,
} from './otaUpdateService'
