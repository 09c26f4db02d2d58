// Bring stored data of any age into the shape that the application counts on.

export { normalizeCameraPackage } from './cameraPackageNormalizer'
export { normalizeDeviceLibraryItems } from './deviceLibraryNormalizer'
export { buildEmbeddedContactSnapshot, buildEmbeddedContacts, type EmbeddedContact } from './embeddedContacts'
export { mergeDuplicateCategories, normalizeCategories } from './gearListNormalizer'
export {
  buildDefaultMonitoring,
  convertLegacyMonitoring,
  normalizeMonitoring,
  normalizeMonitorSurfaceSettings,
} from './monitoringShape'
export * from './ownedGearNormalizer'
export { normalizeProjectFields, normalizeProjectRequirements } from './projectNormalizer'
export { normalizeSchedulePeriod, normalizeShootSchedule } from './scheduleNormalizer'
export { renumberVersionHistory } from './versionHistoryNormalizer'
