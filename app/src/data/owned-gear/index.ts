export { type ParsedAssetQr, parseAssetQr, type ResolvedAssetQr, resolveAssetQr } from './assetQr'
export {
  type ClaimedUnits,
  countClaimedUnits,
  findLinkChoices,
  freeUnits,
  type LinkChoices,
} from './componentLinks'
export {
  approveVersion,
  createBaselineVersion,
  createDraftFrom,
  diffVersionMarkers,
  findBaseline,
  findPendingVersion,
  type MarkerDifference,
  markerLayers,
  migrateLegacyScratchSheetState,
  rejectVersion,
  submitVersion,
} from './conditionVersions'
export { calculateDepreciation, type Depreciation, depreciationOf } from './depreciation'
export * from './ownedGear'
export { withKeptPartNames } from './partNames'
export * from './rentalRates'
export { ownedGearTitle, sortOwnedGearByName } from './sortOwnedGear'
export {
  mostUnits,
  purchaseDateOf,
  serialsOf,
  type UnitField,
  unitValues,
  withUnitCount,
  withUnitValue,
} from './units'
