import { isRecord } from '@/shared/utils/plain'
import { type RateRules, readRateRules } from './rateRules'

const format = 'kelvora-rate-rules'
const newestVersion = 1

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
  JSON.stringify({ format, version: newestVersion, settings: readRateRules(rateRules) }, null, 2)

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    throw new Error('INVALID_JSON')
  }
}

/** What the file says; what it leaves out is not there. Throws an error whose message is a code. */
export function parseRateRulesImport(text: string): Partial<RateRules> {
  const file = parseJson(text)
  if (!isRecord(file) || file.format !== format) throw new Error('INVALID_FORMAT')
  const { version, settings } = file
  if (typeof version !== 'number' || !(version >= 1 && version <= newestVersion))
    throw new Error('UNSUPPORTED_VERSION')
  if (!isRecord(settings)) throw new Error('MISSING_SETTINGS')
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
