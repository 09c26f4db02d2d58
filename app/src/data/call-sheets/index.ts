// What a call sheet says of a day, and where it differs from the schedule by now.

export { absentFromDrives } from './absentFromDrives'
export type { CallSheetDay, SheetCall } from './callSheetDay'
export {
  callLabel,
  callSheetTab,
  callTimeOn,
  departmentCallOn,
  usualDepartmentCalls,
  withCallOfDay,
  withCallOnSheet,
  withDecidedCalls,
  withEarlyCalls,
  withTimesAlong,
  wrapTimeOn,
} from './callTimes'
export { castOfSheet, castToKeep, isLeftBehind, isRowOf, withDayNotes } from './castOfSheet'
export { collectCallSheetDay, type SheetSources } from './collectCallSheet'
export {
  buildCallSheetCrewForDate,
  crewName,
  getTemporaryCrewForDate,
  withContactDetails,
  withSheetDetails,
} from './crewOfDay'
export type { DayPlan, EarlyCall, RequiredCast, SceneGroup } from './dayPlan'
export { type Department, departmentLabel, departments } from './departments'
export {
  type CallSheetDrift,
  describeCallSheetDrift,
  diffSnapshotCrew,
  diffSnapshotList,
  hasCallSheetDrift,
  techSpecFields,
  type ValueDrift,
} from './driftDetection'
export { type Hazard, hazardLabel, hazards } from './hazards'
export { contentOfSheet, daysOfPaper, factsOfPaper, isOutdated, type PaperFacts } from './isOutdated'
export {
  copyCallSheet,
  movedToDay,
  newCallSheet,
  nextSheetDate,
  titleOnPaper,
  withKnownNumbers,
} from './newCallSheet'
export { type ComingDay, nextDaysOf } from './nextDays'
export { countPeople } from './peopleOfDay'
export { findPlaceQuestion, type PlaceQuestion } from './placeQuestion'
export { breakdownLabel } from './scenes'
export { templateOf } from './sheetTemplates'
export {
  crewByDepartment,
  datesOf,
  effectiveSchedule,
  effectiveTechSpecs,
  followedOf,
  isAfterMidnight,
  isSectionOn,
  keyContactsOf,
  makerOf,
  ownCallOn,
  type SheetDepartment,
  type SheetPerson,
  type SheetSection,
  sheetSections,
  snapshotOf,
  weatherDayOf,
  weatherOf,
  withWeather,
} from './sheetValues'
export {
  buildCallSheetSnapshot,
  placeOfDay,
  type SnapshotSource,
  stopOfDay,
  withPlacesOf,
  withPlacesOnSheet,
} from './snapshotBuilder'
export { withPlaceOfDay, withSheetsAtNewPlaces } from './withPlaceOfDay'
