export {
  addressOfUnit,
  buildGearSetQrTarget,
  buildOwnedGearQrTarget,
  type LabelTarget,
  type ParsedAssetQr,
  parseAssetQr,
  type ResolvedAssetQr,
  resolveAssetQr,
  unitOnLabel,
} from './assetQr'
export {
  type ClaimedUnits,
  countClaimedUnits,
  findLinkChoices,
  freeUnits,
  type LinkChoices,
  partsOfUnits,
} from './componentLinks'
export { archiveCondition, diagramTypeOf, resetNote, withCondition, withoutCondition } from './condition'
export {
  approveVersion,
  createBaselineVersion,
  createDraftFrom,
  diffVersionMarkers,
  findAudit,
  findAuditParent,
  findBaseline,
  findDeliverySheet,
  type MarkerDifference,
  markerLayers,
  migrateLegacyScratchSheetState,
  rejectVersion,
  submitVersion,
} from './conditionVersions'
export {
  calculateDepreciation,
  type Depreciation,
  depreciationOf,
  monthlyLossOf,
  monthOf,
  resaleValueOf,
} from './depreciation'
export { type AssetLabel, type LabelSheet, labelPages, labelSheets } from './labelSheets'
export { dayAfter, type MaintenanceEntry, nextMaintenance, tickMaintenance } from './maintenance'
export { type LineItemMatch, matchLineItemsToOwnedGear } from './matchLineItems'
export * from './ownedGear'
export { withKeptPartNames } from './partNames'
export { type GearPhoto, photoOfPart, photosOf, withPhotoAddress } from './photos'
export * from './rentalRates'
export { type GearSetDraft, normalizeSetDraft } from './setDraft'
export type { SharedGear, SharedGearSet } from './sharedGear'
export { areaAt, type PlanShape, type SheetDiagram, sheetPlan, sheetSizes } from './sheetPlan'
export { areaLabel, purposeLabel, sheetStatusLabel } from './sheetWords'
export { type GearShortage, shortageOf } from './shortages'
export {
  bearsNumber,
  mostUnits,
  purchaseDateOf,
  purchaseDatesOf,
  serialsIn,
  serialsOf,
  type UnitField,
  unitDates,
  unitValues,
  withUnitCount,
  withUnitValue,
} from './units'
export {
  itemIdOfUnit,
  itemIdsSince,
  partUnits,
  rejoinUnits,
  type UnitChoice,
} from './unitsApart'
