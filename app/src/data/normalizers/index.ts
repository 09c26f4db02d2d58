// Bring stored data of any age into the shape that the application counts on.

export { normalizeCameraPackage } from './cameraPackageNormalizer'
export { normalizeDeviceLibraryItems } from './deviceLibraryNormalizer'
export {
  buildEmbeddedContactSnapshot,
  buildEmbeddedContacts,
  type EmbeddedContact,
  normalizeEmbeddedContactList,
} from './embeddedContacts'
export {
  type ExtraGearItem,
  mergeDuplicateCategories,
  normalizeCategories,
  normalizeExtraGearItem,
} from './gearListNormalizer'
export { normalizeLinkedOrExtraItem } from './linkedOrExtraItem'
export {
  buildDefaultMonitoring,
  convertLegacyMonitoring,
  normalizeMonitoring,
  normalizeMonitorSurfaceSettings,
} from './monitoringShape'
export * from './ownedGearNormalizer'
export { normalizeProjectFields, normalizeProjectRequirements } from './projectNormalizer'
export { listShootDays, normalizeSchedulePeriod, normalizeShootSchedule } from './scheduleNormalizer'
export { renumberVersionHistory } from './versionHistoryNormalizer'
