export { calendarRegions, defaultRegion } from './calendarRegions'
export { buildHolidaySet, getRegionHolidays } from './holidayService'
export {
  applyConditionsToRateRules,
  buildConditionsPushPatch,
  buildOvertimePushPatch,
  compareConditions,
  type OvertimeConditions,
  readBudgetConditions,
  readContractConditions,
  readTimesheetConditions,
  takeTimesheetConditions,
} from './overtimeConditionsSync'
export {
  overtimeSettingsToRateRules,
  type RateRules,
  rateRulesToOvertimeSettings,
  readRateRules,
} from './rateRules'
export { applyImportedSettings, buildRateRulesFile, parseRateRulesImport } from './rateRulesFile'
