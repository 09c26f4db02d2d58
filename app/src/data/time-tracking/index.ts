export { defaultRegion } from '@common/holidays'
export {
  type BuiltInAgreement,
  builtInAgreements,
  findBuiltInAgreement,
  levelOfRole,
  resolveAgreement,
} from './agreementRegistry'
export { associationName, associations } from './associations'
export {
  type BreakSegment,
  breakSegments,
  collectBreaks,
  spanMinutes,
  type TimedBreak,
  usualBreak,
  workSegmentsBetweenBreaks,
} from './calculator/breaks'
export { calculateWeek, type Holidays, isWorked } from './calculator/calculateWeek'
export { checkRestPeriod, isBreakRequired, shortestBreak } from './calculator/complianceEngine'
export { computeProjectEntries } from './calculator/core'
export {
  computeEntryEarnings,
  currencyOf,
  extraLinesOf,
  isExtraLine,
  isInOwnCurrency,
  isPayOfDay,
} from './calculator/entryEarnings'
export { lumpSumOf, lumpSumOn, lumpSumShare, restOfLumpSum } from './calculator/lumpSum'
export { mapNoticeFeeTiers, type NoticeWindow, noticeWindows } from './calculator/noticeFees'
export { validateOvertimeTiers } from './calculator/overtimeEngine'
export { hourlyRate, pricesOf, type RateTerms, rateOn } from './calculator/payRates'
export {
  basisOf,
  findHandedInWeek,
  hasLaterRate,
  isSameDay,
  isWithProduction,
  payOfDays,
  weekBasesOf,
  weekBasisOf,
} from './calculator/settledDays'
export { type HourTerms, splitPay } from './calculator/splitPay'
export {
  holidaySurchargeAmount,
  nightMinutesOverlap,
  nightOvertimeHours,
  pickNightWindow,
} from './calculator/surchargeEngine'
export { type TrackingCounters, trackingCounters } from './calculator/trackingCounters'
export {
  type ComputedEntry,
  type DayFigures,
  type ExtraLine,
  isComputed,
  type PayKind,
  type PayLine,
  type WeekDay,
} from './calculator/types'
export { minutesOf, payFor } from './calculator/wholeMinutes'
export { calendarRegions, placeOfRegion, regionOfCountry, regionOfSheet } from './calendarRegions'
export { type DayHoursTier, hoursByDay, usualLongDay } from './dayHoursTier'
export { dayTypeName, dayTypeNames } from './dayTypeNames'
export {
  countsAsWorkDay,
  countWorkDays,
  type DayType,
  dayTypes,
  hasTimes,
  isDayOfWork,
  isTravelDay,
} from './dayTypes'
export { dayIdOf, joinDoubledDays } from './doubledDays'
export { entriesOfProject } from './entriesOfProject'
export {
  applyGearMirror,
  buildSyncedTempGearRow,
  findMirrorMatch,
  gearUsageSignature,
  hasMirroredGear,
} from './gear-list-sync/gearMirror'
export {
  aggregateGearUsage,
  type GearAggregate,
  gearUsageSyncKey,
  listSetMembers,
} from './gear-list-sync/gearUsage'
export { type GearCandidate, resolveDayGearRate } from './gear-list-sync/resolveDayGearRate'
export { buildHolidaySet, getRegionHolidays, holidayRegion } from './holidayService'
export { findLeastRate, leastRateKey } from './leastRates'
export { earlierRatesUntil, hasOtherRate, rateHoldsSince } from './newRate'
export { officialHolidaysVersion, subscribeToOfficialHolidays } from './officialHolidays'
export {
  applyConditionsToRateRules,
  budgetOvertimeStart,
  buildConditionsPushPatch,
  buildOvertimePushPatch,
  compareConditions,
  isGoverned,
  type OvertimeConditions,
  readBudgetConditions,
  readContractConditions,
  readTimesheetConditions,
  takeTimesheetConditions,
  timesheetOvertimeStart,
} from './overtimeConditionsSync'
export { splitOvertimeHours, sumYearlyOvertime } from './overtimeSplit'
export { extraFactors, type PaySum, payFactors, sumPay } from './paySums'
export {
  clockChangeName,
  extraLineFactors,
  extraLineName,
  type Figures,
  figuresIn,
  payLineFactors,
  payLineName,
} from './payTexts'
export {
  defaultRateRules,
  mileageRateOf,
  overtimeSettingsToRateRules,
  type RateRules,
  rateRulesToOvertimeSettings,
  readRateRules,
  withStandardDay,
} from './rateRules'
export { applyImportedSettings, buildRateRulesFile, parseRateRulesImport } from './rateRulesFile'
export { holidaysOfSheet } from './sheetHolidays'
export { sheetNameAmong } from './sheetName'
export {
  agreementFieldsOf,
  buildTimesheetSettingsFile,
  configOfRules,
  parseTimesheetSettingsImport,
  pickSheetSettings,
  rulesOfAgreement,
  rulesOfSheet,
  type SheetSettings,
} from './sheetSettings'
export { buildTimesheetCsv } from './timesheetCsv'
