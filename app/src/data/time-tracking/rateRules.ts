import type { OvertimeTier, TimesheetProject, TravelDayRule } from '@/data/records/timesheetProjects'
import { isRecord } from '@/shared/utils/plain'

/** The working conditions that budgets and timesheets count with, as projects store them. */
export interface RateRules {
  standardDailyHours: number
  standardWeeklyHours: number
  maxDailyHours: number
  overtimeTiers: readonly OvertimeTier[]
  /** The hours after which a second day begins; null means never. */
  secondDayAfterHours: number | null
  /** The surcharge in percent, like all others. */
  nightSurchargePercent: number
  saturdaySurchargePercent: number
  sundaySurchargePercent: number
  sixthDaySurchargePercent: number
  holidaySurchargePercent: number
  /** The pay for a day off, in percent of the day rate. */
  offDayRatePercent: number
  /** The price for a kilometre. */
  mileageRate: number
  vacationEntitlement: number
  travelDayRules: readonly TravelDayRule[]
}

/** One figure for each hour of overtime: how older projects keep their rules, and what exports show. */
export interface FlatOvertimeSettings {
  baseHours: number
  overtime_11: number
  overtime_12: number
  overtime_13: number
  night: number
  sunday: number
  sixth_day: number
  holiday: number
  secondDayAfterHours: number | null
  vacation: number
}

export const defaultSurcharges = [25, 50, 100] as const

/** The first, the second and all further hours above a day of so many hours. */
export const standardTiers = (base: number, surcharges: readonly number[]): OvertimeTier[] =>
  defaultSurcharges.map((usual, index) => ({
    afterHours: base + index,
    upToHours: index < 2 ? base + index + 1 : null,
    surchargePercent: surcharges[index] ?? usual,
  }))

export const defaultRateRules: RateRules = {
  standardDailyHours: 10,
  standardWeeklyHours: 50,
  maxDailyHours: 12,
  overtimeTiers: standardTiers(10, defaultSurcharges),
  secondDayAfterHours: null,
  nightSurchargePercent: 25,
  saturdaySurchargePercent: 0,
  sundaySurchargePercent: 50,
  sixthDaySurchargePercent: 50,
  holidaySurchargePercent: 100,
  offDayRatePercent: 50,
  mileageRate: 0.3,
  vacationEntitlement: 10,
  travelDayRules: [
    { maxHours: 5, dayRatePercent: 50 },
    { maxHours: 7, dayRatePercent: 75 },
    { maxHours: null, dayRatePercent: 100 },
  ],
}

/** Reads a figure, also from a text such as "25"; null for what is no number of 0 or more. */
export function readFigure(value: unknown): number | null {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) && number >= 0 ? number : null
}

/** The rules for a standard day of so many hours. Steps of overtime after the one before begin after this one. */
export function withStandardDay(rules: RateRules, hours: number): RateRules {
  const { standardDailyHours: before, overtimeTiers } = rules
  if (!hours) return rules // A field that is empty for a moment says nothing yet.
  const moved = (hour: number) => hours + (hour - before)
  return {
    ...rules,
    standardDailyHours: hours,
    overtimeTiers:
      Math.min(...overtimeTiers.map(({ afterHours }) => afterHours)) === before
        ? overtimeTiers.map((tier) => ({
            ...tier,
            afterHours: moved(tier.afterHours),
            upToHours: tier.upToHours && moved(tier.upToHours),
          }))
        : overtimeTiers,
  }
}

/** What a timesheet pays for a kilometre. */
export const mileageRateOf = ({ conditions }: Pick<TimesheetProject, 'conditions'>): number =>
  readFigure(conditions?.mileageRate) ?? defaultRateRules.mileageRate

const records = (value: unknown) => (Array.isArray(value) ? value.filter(isRecord) : null)

const readTiers = (value: unknown): OvertimeTier[] | undefined =>
  records(value)?.map((tier, index) => ({
    afterHours: readFigure(tier.afterHours) ?? 0,
    upToHours: readFigure(tier.upToHours),
    surchargePercent: readFigure(tier.surchargePercent) ?? defaultSurcharges[Math.min(index, 2)] ?? 0,
  }))

const readTravelRules = (value: unknown): TravelDayRule[] | undefined =>
  records(value)?.map((rule) => ({
    maxHours: readFigure(rule.maxHours),
    dayRatePercent: readFigure(rule.dayRatePercent) ?? 100,
  }))

const isFlat = (stored: object) =>
  !('standardDailyHours' in stored) &&
  ['baseHours', 'overtime_11', 'overtime_12', 'overtime_13'].some((field) => field in stored)

/** Rules of any age in their whole form; what they don't say is as usual. */
export function readRateRules(stored: unknown): RateRules {
  if (!isRecord(stored)) return defaultRateRules
  if (isFlat(stored)) return overtimeSettingsToRateRules(stored)
  const base = readFigure(stored.standardDailyHours) || defaultRateRules.standardDailyHours
  const figure = (field: keyof RateRules) => readFigure(stored[field]) ?? (defaultRateRules[field] as number)
  return {
    standardDailyHours: base,
    standardWeeklyHours: figure('standardWeeklyHours'),
    maxDailyHours: figure('maxDailyHours'),
    overtimeTiers: readTiers(stored.overtimeTiers) ?? standardTiers(base, defaultSurcharges),
    secondDayAfterHours: readFigure(stored.secondDayAfterHours) || null,
    nightSurchargePercent: figure('nightSurchargePercent'),
    saturdaySurchargePercent: figure('saturdaySurchargePercent'),
    sundaySurchargePercent: figure('sundaySurchargePercent'),
    sixthDaySurchargePercent: figure('sixthDaySurchargePercent'),
    holidaySurchargePercent: figure('holidaySurchargePercent'),
    offDayRatePercent: figure('offDayRatePercent'),
    mileageRate: figure('mileageRate'),
    vacationEntitlement: figure('vacationEntitlement'),
    travelDayRules: readTravelRules(stored.travelDayRules) ?? defaultRateRules.travelDayRules,
  }
}

export function rateRulesToOvertimeSettings(stored: unknown): FlatOvertimeSettings {
  const rules = readRateRules(stored)
  const surcharge = (index: 0 | 1 | 2) =>
    rules.overtimeTiers[index]?.surchargePercent ?? defaultSurcharges[index]
  return {
    baseHours: rules.standardDailyHours,
    overtime_11: surcharge(0),
    overtime_12: surcharge(1),
    overtime_13: surcharge(2),
    night: rules.nightSurchargePercent,
    sunday: rules.sundaySurchargePercent,
    sixth_day: rules.sixthDaySurchargePercent,
    holiday: rules.holidaySurchargePercent,
    secondDayAfterHours: rules.secondDayAfterHours,
    vacation: rules.vacationEntitlement,
  }
}

export function overtimeSettingsToRateRules(settings: unknown): RateRules {
  const flat = isRecord(settings) ? settings : {}
  const figure = (field: keyof FlatOvertimeSettings, usual: number) => readFigure(flat[field]) ?? usual
  const base = figure('baseHours', 10) || 10
  const surcharges = (['overtime_11', 'overtime_12', 'overtime_13'] as const).map((field, index) =>
    figure(field, defaultSurcharges[index] ?? 0),
  )
  return {
    ...defaultRateRules,
    standardDailyHours: base,
    overtimeTiers: standardTiers(base, surcharges),
    secondDayAfterHours: readFigure(flat.secondDayAfterHours) || null,
    nightSurchargePercent: figure('night', 25),
    sundaySurchargePercent: figure('sunday', 50),
    sixthDaySurchargePercent: figure('sixth_day', 50),
    holidaySurchargePercent: figure('holiday', 100),
    vacationEntitlement: figure('vacation', 10),
  }
}
