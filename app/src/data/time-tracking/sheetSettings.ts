import type { Agreement } from '@/data/records/customAgreements'
import type { CustomAgreementConfig, TimesheetProject } from '@/data/records/timesheetProjects'
import { readSettingsFile, writeSettingsFile } from '@/shared/utils/io/settingsFile'
import { isRecord } from '@/shared/utils/plain'
import { type RateRules, readRateRules } from './rateRules'

const format = 'kvr.timeTracking.settings'

/** What a file or a template can carry from one timesheet to another: what was agreed, not who works where and when. */
const settingKeys = [
  'country',
  'agreementId',
  'customAgreementConfig',
  'rate',
  'conditions',
  'productionCompany',
  'allianceMembership',
  'department',
  'role',
  'payLevel',
  'crewMemberName',
] as const satisfies readonly (keyof TimesheetProject)[]

export type SheetSettings = Pick<TimesheetProject, (typeof settingKeys)[number]>

const objectKeys: readonly string[] = ['customAgreementConfig', 'rate', 'conditions']

/** The settings that a timesheet knows, each field in its own shape: files come from anywhere. */
export const pickSheetSettings = (settings: object): SheetSettings =>
  Object.fromEntries(
    settingKeys.flatMap((key) => {
      const value = Object.hasOwn(settings, key) ? (settings as Record<string, unknown>)[key] : undefined
      const fits = objectKeys.includes(key) ? isRecord(value) : typeof value === 'string'
      if (!fits) return []
      return [[key, key === 'customAgreementConfig' ? readConfig(value as object) : value]]
    }),
  )

const zeroRules = {
  nightSurchargePercent: 0,
  saturdaySurchargePercent: 0,
  sundaySurchargePercent: 0,
  sixthDaySurchargePercent: 0,
  holidaySurchargePercent: 0,
}

/** The own rules of a timesheet in the form that budgets and the set-up edit. What they don't name isn't paid. */
export const rulesOfSheet = ({
  customAgreementConfig: { overtimeTiersDaily = [], ...config } = {},
  conditions = {},
}: Pick<TimesheetProject, 'customAgreementConfig' | 'conditions'>): RateRules =>
  readRateRules({
    ...conditions,
    ...zeroRules,
    ...config,
    standardDailyHours: config.standardDailyHours || 10,
    overtimeTiers: overtimeTiersDaily,
  })

export const configOfRules = ({
  standardDailyHours,
  standardWeeklyHours,
  maxDailyHours,
  overtimeTiers,
  secondDayAfterHours,
  nightSurchargePercent,
  saturdaySurchargePercent,
  sundaySurchargePercent,
  sixthDaySurchargePercent,
  holidaySurchargePercent,
}: RateRules): CustomAgreementConfig => ({
  standardDailyHours,
  standardWeeklyHours,
  maxDailyHours,
  overtimeTiersDaily: [...overtimeTiers],
  secondDayAfterHours,
  nightSurchargePercent,
  saturdaySurchargePercent,
  sundaySurchargePercent,
  sixthDaySurchargePercent,
  holidaySurchargePercent,
})

/** An own agreement in the same form, and back. */
export const rulesOfAgreement = ({ overtimeTiers, ...agreement }: Agreement): RateRules =>
  rulesOfSheet({ customAgreementConfig: { ...agreement, overtimeTiersDaily: overtimeTiers?.daily } })

export const agreementFieldsOf = (rules: RateRules): Omit<Agreement, 'id'> => {
  const { overtimeTiersDaily, ...config } = configOfRules(rules)
  return { ...config, overtimeTiers: { daily: overtimeTiersDaily } }
}

const readConfig = (config: object) => configOfRules(rulesOfSheet({ customAgreementConfig: config }))

export const buildTimesheetSettingsFile = (sheet: TimesheetProject): string =>
  writeSettingsFile(format, pickSheetSettings(sheet))

/** Throws an error whose message is a code. */
export const parseTimesheetSettingsImport = (text: string): SheetSettings =>
  pickSheetSettings(readSettingsFile(format, text))
