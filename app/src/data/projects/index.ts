// What follows from a project alone: its days, cameras and gear list.

export { type CalendarExclusions, isTooLong, leavesOut } from '@common/calendar/schedule'
export { isLiveProject } from '@common/isLiveProject'
export {
  type AssignableCamera,
  allCameraPackages,
  assignCameraPackageLetters,
  type CameraLetter,
  cameraLabelOf,
  cameraNameOf,
  letterOf,
  listCameraPackageLetters,
  storeCameraLetters,
} from './cameras/cameraLetters'
export { checkPackageCompatibility } from './cameras/cameraPackageCompat'
export { regeneratePackageGear } from './cameras/cameraPackageGearSync'
export {
  duplicateCameraPackage,
  type MovePackageInput,
  movePackageBetweenViews,
  regenerateAllPackageGear,
  removeCameraPackage,
  reorderCameraPackages,
  updateCameraPackage,
} from './cameras/cameraPackageOps'
export { addCameraPackage, newCameraPackage, packageListKey } from './cameras/cameraPackages'
export { resolveColorScience } from './cameras/colorScience'
export { depthOfFieldInput } from './cameras/depthOfField'
export { findRelettered } from './cameras/findRelettered'
export { haveCamerasMet } from './cameras/haveCamerasMet'
export { keepCamerasApart } from './cameras/keepCamerasApart'
export { type LeftRows, rowsThatLeft } from './cameras/leftRows'
export { noteOffList } from './cameras/offList'
export { packageCardOf } from './cameras/packageCard'
export { neededQuantity } from './cameras/packageRow'
export { listMisfits } from './cameras/projectCompatibility'
export {
  allCodecs,
  allModes,
  recordingChoices,
  type SensorMode,
  withCameraModel,
} from './cameras/recordingChoices'
export { frameRateText, recordingSpecs, specText } from './cameras/recordingSpecs'
export {
  dateSetupGear,
  linkSpecialSetupGear,
  removeOrphanSetupRows,
  removeSetupGear,
  setLinkedRowQuantity,
  setupCategoryName,
  setupDisplayName,
} from './cameras/specialSetupGear'
export { camerasOfUnits, camerasOnLabels, toggleCamera } from './cameras/unitCameras'
export { withoutDueDates } from './checklistSnapshot'
export { copyProject, replaceIds } from './copyProject'
export { alternativeText, withoutAlternative } from './gear-list/alternative'
export { assignmentsOf, isOwnGear, isSplit } from './gear-list/assignments'
export { camerasOf, slotsOf, withSlots } from './gear-list/cameraSlots'
export { categoryIdFor } from './gear-list/categoryIdFor'
export { categoryDisplayName, categoryNameToStore } from './gear-list/categoryNames'
export { applyCategoryOrder, defaultCategoryOrder, insertByCategoryOrder } from './gear-list/categoryOrder'
export {
  comingItems,
  isCanceled,
  isRefusedShare,
  wantedItems,
} from './gear-list/comingItems'
export { nameWithDays } from './gear-list/dayRemark'
export { exportGearListCsv } from './gear-list/exportGearListCsv'
export { findOrCreateCategory } from './gear-list/findOrCreateCategory'
export {
  ungroupRows,
  withItemField,
  withNameOf,
  withNeededQuantity,
  withQuantity,
} from './gear-list/gearItemOps'
export {
  type GearLine,
  type GearSection,
  gearSections,
  linesOf,
  ownedIdOf,
  ownedUnitsOfRow,
  sectionOf,
  setLineId,
} from './gear-list/gearLines'
export {
  addLightsToGearList,
  addLightsToTemporaryGear,
  addShotEquipmentToGearList,
  addShotEquipmentToTemporaryGear,
  findOnGearList,
  type GearListHit,
  type GearListIndex,
  type GearListReceipt,
  gearListIndexOf,
  indexGearCategories,
  isLightingCategory,
  listGearListEntries,
  type NeededGear,
  releasePlannedGear,
  undoGearListReceipt,
} from './gear-list/gearListIndex'
export { type ShownFacts, searchedNotes, searchGearList } from './gear-list/gearListSearch'
export {
  type AddProviderOptions,
  addProviderAssignment,
  type ChosenProvider,
  gearSetToGearListRows,
} from './gear-list/gearRows'
export { listSections, sectionName } from './gear-list/gearSections'
export {
  buildSuggestionIndex,
  findNamed,
  type GearSuggestion,
  rankGearSuggestions,
  type SuggestionIndex,
  type SuggestionSources,
} from './gear-list/gearSuggestions'
export { withHouseColors } from './gear-list/houseColors'
export {
  type KnownProvider,
  knownProviders,
  unknownProviders,
  withGearOnCard,
  withImportedGear,
  withNamedProviders,
} from './gear-list/importGearList'
export { itemWeightKg } from './gear-list/itemWeight'
export { devicesToGearItems, makeRow, type RowOwner } from './gear-list/makeRow'
export { mapSuppliers } from './gear-list/mapSuppliers'
export { isMeantBy } from './gear-list/meantSuggestion'
export { moveRowsToDepartment } from './gear-list/moveRowsToDepartment'
export { withNothingOrdered } from './gear-list/notYetOrdered'
export {
  makeOwnerStamp,
  matchOwnedGear,
  type OwnerStamp,
  ownedGearDayRate,
  renameOwner,
  stampBeforeSharing,
  stampOwnedAssignments,
} from './gear-list/ownedAssignments'
export {
  categoriesBeside,
  type PlannedMember,
  planSet,
  rowsBesideSets,
  unitsBesideSet,
} from './gear-list/planSet'
export {
  colorForProvider,
  dotColor,
  type ProjectProviderColors,
  projectProviderColors,
  providerIdentity,
} from './gear-list/providerColors'
export { buildProviderLegend } from './gear-list/providerLegend'
export { colorForKey, providerColors } from './gear-list/providerPalette'
export {
  clientProvider,
  isClients,
  type ProviderNameContext,
  providerAssignmentKey,
  providersText,
  providerTypeLabel,
  refusalText,
  resolveProviderDisplayName,
} from './gear-list/providers'
export {
  addRows,
  changeCategory,
  changeRows,
  duplicateRows,
  moveCategories,
  moveRows,
  moveRowsToList,
  removeRows,
  restoreCategories,
  restoreRows,
  stepCategories,
  stepRow,
  syncSetRows,
} from './gear-list/rowEdits'
export { rowsFromProvider } from './gear-list/rowsFromProvider'
export { type PlacedRow, withRowsInPlace } from './gear-list/rowsInPlace'
export { ruleNamesIn, withoutRuleMarkers } from './gear-list/ruleMarker'
export { describeNotes, detailsOf, isWordedByRule } from './gear-list/ruleNotes'
export { mapStatusAlias } from './gear-list/supplierWords'
export {
  type BookingPeriod,
  distributeCameraSlots,
  duplicateTempGearCategory,
  groupTemporaryGearByCard,
} from './gear-list/temporaryGear'
export { type GearMode, keepsCameras, withGearOf } from './gear-list/withGearOf'
export { findMovedVersions, keepVersionsApart } from './keepVersionsApart'
export { findKeyCrew, type KeyCrewRole } from './keyCrew'
export { newProject } from './newProject'
export {
  type PricedGear,
  type ProviderPricing,
  providerPricingSummary,
  setsIn,
} from './pricing/providerPricing'
export {
  daysFromTo,
  projectRentalDays,
  rentalPeriodOf,
  withFollowingPeriod,
} from './pricing/rentalDays'
export { nextProjectColor, type ProjectColor, projectColors, projectColorValue } from './projectColors'
export {
  type CategoryChange,
  type ChangedField,
  changedFields,
  computeDiff,
  type DiffFilter,
  type FieldChange,
  filterCategoriesByDiff,
  type ItemChange,
  type ProjectDiff,
  withProvidersNamed,
} from './projectDiff'
export { buildDuplicateName, type LookUpText, normalizeCrewDraft } from './projectNaming'
export {
  type ProjectStage,
  type ProjectSummary,
  stageOf,
  stripOf,
  summaryOf,
} from './projectSummary'
export { chooseTab, isTabChosen, lastingTabs } from './projectTabs'
export { markProjectExported, takeSnapshot, withKeptVersion, withVersionBack } from './projectVersions'
export { type ReadyPart, readyPartsOf, readyPercent } from './readyParts'
export { choiceText } from './requirements/choiceText'
export {
  camerasOfLens,
  catalogLenses,
  findMeantLens,
  newLens,
  withLensCamera,
  withLenses,
} from './requirements/lensChoices'
export { mediaCapacities, mediaFormats } from './requirements/mediaChoices'
export { gradesOf, type RequiredItem } from './requirements/requirementItems'
export {
  ASPECT_RATIOS,
  BOWL_TYPES,
  CAMERA_HANDLES,
  FRAME_RATES,
  SCENARIOS,
  TRIPOD_TYPES,
  VESTS,
  VIEWFINDER_EXTENSIONS,
  vestSizesOf,
} from './requirements/requirementOptions'
export { getRequirementPath, readRequirements, setRequirementPath } from './requirements/requirementRecord'
export { BUTTON_FUNCTIONS, FALSE_COLOR_TYPES } from './requirements/requirementTables'
export { payloadOfClass, projectVehicles, VEHICLE_CLASSES, withVehicles } from './requirements/vehicles'
export {
  getCalendarExclusions,
  type ScheduledProject,
} from './schedule/calendarExclusions'
export { crewStatusOn, isBookedOn, isWorking, temporaryStatusOn } from './schedule/crewStatus'
export { markedDay, readDayMarks } from './schedule/dayMarks'
export { notesOfDay, numberedNotes } from './schedule/dayNotes'
export {
  type FoundPeriod,
  findSchedulePeriodForDate,
  spansDay,
  withPlaceOnDay,
} from './schedule/findSchedulePeriod'
export { findShootDay } from './schedule/findShootDay'
export { formatScheduleDateLabel } from './schedule/formatScheduleDateLabel'
export { bookedDays, isGearThere } from './schedule/gearDays'
export { keepDaysTogether } from './schedule/keepDaysTogether'
export { keepPeriodsWhole } from './schedule/keepPeriodsWhole'
export {
  isSameSchedule,
  type MovedDays,
  movedShootingDays,
  withMovedDays,
} from './schedule/moveShootingDays'
export { type OwnUnits, ownUnitsIn, ownUnitsOn, sumUnits } from './schedule/ownUnits'
export { plannedDaysOf } from './schedule/plannedDays'
export { listShootingDays, numberShootingDays } from './schedule/shootingDays'
export { workDaysOf } from './schedule/workDays'
export { faultOfVersion, type VersionFault, withNextVersion } from './versionNumbers'
export {
  computeDeclaredTotals,
  computeGearWeightSummary,
  computeWeightCoverage,
  declaredUnits,
  type ListWeights,
  summarizeListWeights,
  unitWeights,
} from './weights/gearWeights'
export { computeVehicleLoad, type VehicleLoad } from './weights/vehicleLoad'
export { withoutPast } from './withoutPast'
