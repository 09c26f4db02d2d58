import { readSettingsFile, writeSettingsFile } from '@/shared/utils/io/settingsFile'
import { isRecord } from '@/shared/utils/plain'
import { type RateRules, readRateRules } from './rateRules'

const format = 'kelvora-rate-rules'

/** The fields that a file can bring, in the order in which they are taken over. */
const importableFields = [
  'standardDailyHours',
  'standardWeeklyHours',
  'maxDailyHours',
  'overtimeTiers',
  'secondDayAfterHours',
  'nightSurchargePercent',
  'saturdaySurchargePercent',
  'sundaySurchargePercent',
  'sixthDaySurchargePercent',
  'holidaySurchargePercent',
  'offDayRatePercent',
  'mileageRate',
  'vacationEntitlement',
  'travelDayRules',
] as const satisfies readonly (keyof RateRules)[]

/** The text of a file that other projects, and other people, can read again. */
export const buildRateRulesFile = (rateRules: unknown): string =>
  writeSettingsFile(format, readRateRules(rateRules))

/** What the file says; what it leaves out is not there. Throws an error whose message is a code. */
export function parseRateRulesImport(text: string): Partial<RateRules> {
  const settings = readSettingsFile(format, text)
  const rules = readRateRules(settings)
  return Object.fromEntries(
    importableFields.filter((field) => field in settings).map((field) => [field, rules[field]]),
  )
}

export type SetRateRule = <Key extends keyof RateRules>(key: Key, value: RateRules[Key]) => void

/** Answers how many fields went into the form. */
export function applyImportedSettings(setField: SetRateRule, settings: Partial<RateRules> | null): number {
  if (typeof setField !== 'function' || !isRecord(settings)) return 0
  const fields = importableFields.filter((field) => field in settings)
  for (const field of fields) setField(field, settings[field] as never)
  return fields.length
}
