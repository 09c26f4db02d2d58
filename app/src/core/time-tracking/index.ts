// Timesheets with what they pay.

export { readApprovedTables } from './approvedTables'
export { useReceiptsFor, useReceiptsOfWeek, useWeeksOfReceipt } from './coveredWeeks'
export { daysOfSheet } from './daysOfSheet'
export { followClient, isClient, leadTimesheets } from './followClient'
export { giveHolidays, holidayPlaceOf } from './holidayPlace'
export { isWeekLocked } from './isWeekLocked'
export {
  addSheet,
  agreementFor,
  fieldsOfSheet,
  linkedTo,
  newRateOf,
  newSheet,
  noAgreement,
  type SheetFields,
  withoutProposals,
  withRole,
} from './newSheet'
export { ownCallTime, specialCallOn } from './ownCall'
export { getOwnRegion, useOwnRegion } from './ownRegion'
export { takeBackDays } from './takeBackDays'
export { removeTrackedGear, renameTrackedGear } from './trackedGear'
export { useApprovedPay } from './useApprovedPay'
export { getComputedEntries, useComputedEntries } from './useComputedEntries'
export { handedInKey, useHandedInWeeks } from './useHandedInWeeks'
export { useHolidaySet } from './useHolidaySet'
export { isOwnWork, type LabourOfMonth, useLabourByProject } from './useLabourByProject'
export { useProjectTimeSummary } from './useProjectTimeSummary'
