// What a phone’s shell offers to the pages, with a stand-in for browsers.

export { backButtonService } from './backButtonService'
export { clipboardService, writeText } from './clipboardService'
export { deepLinkService, pathOfDeepLink } from './deepLinkService'
export { HAPTIC_ERROR, HAPTIC_LIGHT, HAPTIC_SUCCESS, HAPTIC_WARNING, haptic } from './haptics'
export { interceptExternalLinks } from './interceptExternalLinks'
export { keyboardService } from './keyboardService'
export { lifecycleService } from './lifecycleService'
export { nativeReminderBridge } from './nativeReminderBridge'
export { getNetworkStatus, type NetworkStatus, onNetworkStatusChange } from './networkStatus'
export {
  applyStagedUpdate,
  checkForOtaUpdate,
  type OtaManifest,
  rejectAppliedBundle,
  runOtaCycle,
} from './otaUpdateService'
