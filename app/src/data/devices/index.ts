export { attributeTypeOf, splitAttributeValues } from './attributeValues'
export { deviceTable, findDevice } from './catalogLookup'
export {
  type DeviceCsvRow,
  type DeviceImportResult,
  exportDevicesToCsv,
  importDevicesFromCsv,
  parseDeviceCsvRow,
} from './csvDeviceImport'
export { getLoadedDeviceCatalog, loadDeviceCatalog } from './deviceCatalogService'
export {
  ACCESSORIES_CHILD_CATEGORIES,
  DEVICE_CATEGORIES,
  type DeviceCategory,
  formatCategoryName,
  GROUPED_CATEGORIES,
  getAttributeCategory,
  getDefaultCategoryEmoji,
  isDeviceCategory,
  isReservedName,
} from './deviceCategories'
export { deviceNumber, deviceValue } from './deviceValue'
export {
  batteriesNeeded,
  batteriesNeededByPackage,
  codecLoadFactor,
  type DevicePower,
  type PackagePower,
  packagePower,
} from './power/powerArithmetic'
export { OVERRIDABLE_FIELDS, readStockField } from './stockFields'
