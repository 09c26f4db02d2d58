// The device library: catalogue, own devices, and which of them fit together.

export { getUnit, lengthUnitOf } from './attributeNames'
export {
  type AttributeTemplate,
  type AttributeTemplateMatch,
  buildAttributeTemplates,
  recentAttributeTemplates,
  rememberAttributeName,
  searchAttributeTemplates,
} from './attributeTemplates'
export { attributeTypeOf, splitAttributeValues } from './attributeValues'
export {
  apertureOf,
  type CatalogCamera,
  type CatalogLens,
  catalogCameras,
  catalogLenses,
  extractLensesFromDevices,
  type FocalLengths,
  focalLengthsOf,
  lensMountOf,
  type SensorMode,
  sensorModesOf,
  squeezeOf,
} from './cameraOptics'
export {
  type CatalogRow,
  catalogDeviceIdAt,
  catalogRows,
  deviceTable,
  findCatalogDeviceId,
  findDevice,
} from './catalogLookup'
export { catalogText } from './catalogText'
export {
  type CompatibilityIssue,
  type CompatibilityReport,
  checkGearCompatibility,
} from './compatibilityEngine'
export { compatibilityText, issueText } from './compatibilityTexts'
export { withCustomDevices, withStockOverrides } from './composeCatalog'
export {
  type DeviceCsvRow,
  type DeviceImportResult,
  exportDevicesToCsv,
  importDevicesFromCsv,
  parseDeviceCsvRow,
} from './csvDeviceImport'
export {
  getLoadedDeviceCatalog,
  installDeviceCatalog,
  loadDeviceCatalog,
  onCatalogUpdated,
} from './deviceCatalogService'
export {
  ACCESSORIES_CHILD_CATEGORIES,
  DEVICE_CATEGORIES,
  type DeviceCategory,
  formatCategoryName,
  GROUPED_CATEGORIES,
  getAttributeCategory,
  isDeviceCategory,
  isReservedName,
} from './deviceCategories'
export { attributeLabel, categoryLabel, templateLabel } from './deviceLabels'
export { buildCatalogOptions, type DeviceOption } from './deviceOptions'
export {
  fizDeviceNeedsExternalPower,
  getPowerInputPort,
  inferFizPortLabel,
  pickCameraFizConnector,
  resolveCatalogDevice,
} from './deviceResolver'
export type { CategorySchema } from './deviceSchemas'
export { createDeviceSearch, type DeviceSearch } from './deviceSearch'
export { searchedPartOf } from './deviceSearchTexts'
export {
  type AttributeConfig,
  type AttributeInput,
  type DeviceTemplate,
  deviceTemplateService,
} from './deviceTemplateService'
export { deviceNumber, deviceValue } from './deviceValue'
export { ensureLibraryDevicesForItems, remapDeviceLibraryItemId } from './ensureLibraryDevices'
export { fittingDevices } from './fittingDevices'
export { gearListPlaceOf, gearListPlaceOfCategory } from './gearListPlace'
export {
  classifyGearCategory,
  classifyLightType,
  GEAR_CATEGORIES,
  GEAR_DEPARTMENTS,
  type GearCategory,
  type GearDepartment,
  gearDepartments,
  sortCategoriesByOrder,
} from './gearTaxonomy'
export {
  byDeviceName,
  type DeviceGroup,
  gearCategoryOf,
  groupDevices,
  ownGearCategory,
} from './groupDevices'
export { lensSeriesOf } from './lensSeries'
export {
  checkSignalCompatibility,
  flangeDistanceOf,
  isAdaptable,
  lensMounts,
  normalizeBatteryMount,
} from './mountConstants'
export { portTypes, powerInputs, typesIn, videoInputs, videoOutputs } from './portTypes'
export {
  type BatteryOptions,
  batteryConnection,
  batteryMountOf,
  misfitPlate,
  resolveBatteryOptions,
  resolvePlate,
} from './power/batteryOptions'
export { findPackageDevice, poweredTables } from './power/findPackageDevice'
export {
  batteriesNeeded,
  batteriesNeededByPackage,
  codecLoadFactor,
  type DevicePower,
  type Load,
  type PackagePower,
  type PowerSummary,
  packagePower,
  summarizePower,
} from './power/powerArithmetic'
export {
  feedsLensControl,
  findCable,
  hearsRadio,
  lensControlChain,
  needsMotorController,
  type PowerFeed,
  powerFeeds,
} from './power/powerFeeds'
export { powerOutputs } from './power/powerOutputs'
export {
  judgedText,
  type PowerStatus,
  type PowerStatuses,
  powerStatuses,
  verdictOf,
} from './power/powerStatuses'
export {
  buildBatteryRuntimeSummary,
  type DtapStatus,
  describeDtapLoad,
  describeFigures,
  describeHotswapLoad,
  describePinLoad,
  formatCurrent,
  formatRuntime,
  formatWatts,
  type LoadLevel,
  type LoadStatus,
  loadFigures,
  loadLevel,
  splitRuntime,
} from './power/powerVerdicts'
export { SchemaLoader } from './SchemaLoader'
export { isFactName, OVERRIDABLE_FIELDS, readStockField } from './stockFields'
export { loadStockDevices, toLibraryItems } from './stockLibraryService'
export { applyStockOverride, buildStockOverride } from './stockOverrides'
