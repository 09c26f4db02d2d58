import type {
  CustomAgreementConfig,
  OvertimeTier,
  TimesheetConditions,
  TimesheetProject,
} from '@/data/records/timesheetProjects'
import { isRecord } from '@/shared/utils/plain'
import {
  defaultSurcharges,
  mileageRateOf,
  type RateRules,
  rateRulesToOvertimeSettings,
  readFigure,
  readRateRules,
  standardTiers,
} from './rateRules'

/** What timesheets and contracts say of overtime. */
export interface ShortConditions {
  baseHours: number
  /** Surcharges of the first, the second and all further hours of overtime, in percent. */
  hour11: number
  hour12: number
  hour13: number
  /** The hours after which a second day begins. */
  cap: number | null
}

export interface OvertimeConditions extends ShortConditions {
  weeklyHours: number
  maxDailyHours: number
  night: number
  saturday: number
  sunday: number
  sixthDay: number
  holiday: number
  offDayRate: number
  mileage: number
  vacation: number
}

/** The rules of an agreement that the sync reads. */
export interface AgreementRules {
  standardDailyHours?: number
  overtimeTiers?: { daily?: readonly OvertimeTier[] }
  secondDayAfterHours?: number | null
}

export function readBudgetConditions(rateRules: unknown): OvertimeConditions {
  const rules = readRateRules(rateRules)
  const settings = rateRulesToOvertimeSettings(rules)
  return {
    baseHours: settings.baseHours,
    hour11: settings.overtime_11,
    hour12: settings.overtime_12,
    hour13: settings.overtime_13,
    cap: settings.secondDayAfterHours,
    night: settings.night,
    sunday: settings.sunday,
    sixthDay: settings.sixth_day,
    holiday: settings.holiday,
    vacation: settings.vacation,
    saturday: rules.saturdaySurchargePercent,
    weeklyHours: rules.standardWeeklyHours,
    maxDailyHours: rules.maxDailyHours,
    offDayRate: rules.offDayRatePercent,
    mileage: rules.mileageRate,
  }
}

/** The conditions; empty where the timesheet has no bands of overtime: there is nothing to compare or to take. */
export function readTimesheetConditions(
  timesheetProject: TimesheetProject,
  agreement?: AgreementRules | null,
): (ShortConditions & Pick<OvertimeConditions, 'mileage'>) | null {
  const own = timesheetProject.customAgreementConfig
  const daily = agreement?.overtimeTiers?.daily
  const tiers = (Array.isArray(daily) ? daily : own?.overtimeTiersDaily) as unknown
  if (!Array.isArray(tiers) || !tiers.length) return null
  const sorted = (tiers as OvertimeTier[]).toSorted(
    (a, b) => (readFigure(a.afterHours) ?? 0) - (readFigure(b.afterHours) ?? 0),
  )
  // A last band that is open stands for all hours after it.
  const surcharge = (index: 0 | 1 | 2) =>
    readFigure((sorted[index] ?? sorted.at(-1))?.surchargePercent) ?? defaultSurcharges[index]
  return {
    baseHours:
      readFigure(agreement?.standardDailyHours) ||
      readFigure(own?.standardDailyHours) ||
      readFigure(timesheetProject.conditions?.standardDailyHours) ||
      10,
    hour11: surcharge(0),
    hour12: surcharge(1),
    hour13: surcharge(2),
    cap: readFigure(agreement?.secondDayAfterHours) ?? readFigure(own?.secondDayAfterHours),
    mileage: mileageRateOf(timesheetProject),
  }
}

/**
 * After how many hours the surcharges begin. That is the end of a standard day, unless somebody has agreed on a later one:
 * contracts name the 11th hour, also after a day of eight.
 */
function startOf(tiers: readonly OvertimeTier[] | null | undefined, baseHours: number): number {
  const starts = (Array.isArray(tiers) ? tiers : []).map(({ afterHours }) => readFigure(afterHours) ?? 0)
  return starts.length ? Math.max(baseHours, Math.min(...starts)) : baseHours
}

export function budgetOvertimeStart(rateRules: unknown): number {
  const { overtimeTiers, standardDailyHours } = readRateRules(rateRules)
  return startOf(overtimeTiers, standardDailyHours)
}

export const timesheetOvertimeStart = (timesheetProject: TimesheetProject): number | undefined => {
  const conditions = readTimesheetConditions(timesheetProject)
  return conditions
    ? startOf(timesheetProject.customAgreementConfig?.overtimeTiersDaily, conditions.baseHours)
    : undefined
}

export function readContractConditions(contract: unknown): ShortConditions | null {
  const form = isRecord(contract) && isRecord(contract.formData) ? contract.formData : {}
  if (!isRecord(form.compensation)) return null
  const { standardDailyHours, overtimeSurcharges, secondDayAfterHours } = form.compensation
  const surcharges = isRecord(overtimeSurcharges) ? overtimeSurcharges : {}
  return {
    baseHours: readFigure(standardDailyHours) || 10,
    hour11: readFigure(surcharges.hour11) ?? 25,
    hour12: readFigure(surcharges.hour12) ?? 50,
    hour13: readFigure(surcharges.hour13Plus) ?? readFigure(surcharges.hour13) ?? 100,
    cap: readFigure(secondDayAfterHours),
  }
}

export type PushPatch =
  | { skipped: true; reason: 'agreement'; agreementId: string }
  | {
      skipped: false
      patch: { conditions: TimesheetConditions; customAgreementConfig: CustomAgreementConfig }
    }

/** Whether others have agreed on the timesheet's rules: then nobody changes them from here. */
export const isGoverned = ({ agreementId }: Pick<TimesheetProject, 'agreementId'>): boolean =>
  !!agreementId && agreementId !== '__none__'

/** What gives a timesheet the budget's rules of overtime; its other conditions stay. */
export function buildOvertimePushPatch(rateRules: unknown, project: TimesheetProject): PushPatch {
  if (isGoverned(project))
    return { skipped: true, reason: 'agreement', agreementId: project.agreementId ?? '' }
  const { baseHours, hour11, hour12, hour13, cap } = readBudgetConditions(rateRules)
  return {
    skipped: false,
    patch: {
      conditions: { ...project.conditions, standardDailyHours: baseHours, overtimeSurcharge: true },
      customAgreementConfig: {
        ...project.customAgreementConfig,
        standardDailyHours: baseHours,
        overtimeTiersDaily: standardTiers(budgetOvertimeStart(rateRules), [hour11, hour12, hour13]),
        secondDayAfterHours: cap,
      },
    },
  }
}

/** The patch with overtime and all other conditions of the budget. */
export function buildConditionsPushPatch(rateRules: unknown, project: TimesheetProject): PushPatch {
  const short = buildOvertimePushPatch(rateRules, project)
  if (short.skipped) return short
  const conditions = readBudgetConditions(rateRules)
  return {
    skipped: false,
    patch: {
      conditions: {
        ...short.patch.conditions,
        offDayRatePercent: conditions.offDayRate,
        mileageRate: conditions.mileage,
        vacationEntitlement: conditions.vacation,
      },
      customAgreementConfig: {
        ...short.patch.customAgreementConfig,
        standardWeeklyHours: conditions.weeklyHours,
        maxDailyHours: conditions.maxDailyHours,
        nightSurchargePercent: conditions.night,
        saturdaySurchargePercent: conditions.saturday,
        sixthDaySurchargePercent: conditions.sixthDay,
        sundaySurchargePercent: conditions.sunday,
        holidaySurchargePercent: conditions.holiday,
      },
    },
  }
}

/** The budget's rules with these conditions. What a timesheet or a contract doesn't know stays. */
export function applyConditionsToRateRules(
  rateRules: unknown,
  conditions: Partial<OvertimeConditions>,
): RateRules {
  const all = { ...readBudgetConditions(rateRules), ...conditions }
  return {
    ...readRateRules(rateRules),
    standardDailyHours: all.baseHours,
    standardWeeklyHours: all.weeklyHours,
    maxDailyHours: all.maxDailyHours,
    overtimeTiers: standardTiers(all.baseHours, [all.hour11, all.hour12, all.hour13]),
    secondDayAfterHours: all.cap,
    nightSurchargePercent: all.night,
    saturdaySurchargePercent: all.saturday,
    sundaySurchargePercent: all.sunday,
    sixthDaySurchargePercent: all.sixthDay,
    holidaySurchargePercent: all.holiday,
    offDayRatePercent: all.offDayRate,
    mileageRate: all.mileage,
    vacationEntitlement: all.vacation,
  }
}

/**
 * The budget's rules with those of a timesheet. An agreement gives its own bands: three hours counted from a day of
 * eight would say something else than it does.
 */
export function takeTimesheetConditions(
  rateRules: unknown,
  timesheetProject: TimesheetProject,
  agreement?: AgreementRules | null,
): RateRules | null {
  const conditions = readTimesheetConditions(timesheetProject, agreement)
  if (!conditions) return null
  const daily = agreement?.overtimeTiers?.daily
  const rules = applyConditionsToRateRules(rateRules, conditions)
  if (daily?.length) return { ...rules, overtimeTiers: daily }
  const { baseHours, hour11, hour12, hour13 } = conditions
  const start = timesheetOvertimeStart(timesheetProject) ?? baseHours
  return { ...rules, overtimeTiers: standardTiers(start, [hour11, hour12, hour13]) }
}

export type ConditionsState = 'inSync' | 'divergent' | 'agreementLocked'

const shortFields = ['baseHours', 'hour11', 'hour12', 'hour13', 'cap'] as const

/** What a timesheet and the budget say differently; one without bands of overtime differs in all. */
export function compareConditions(
  rateRules: unknown,
  timesheetProject: TimesheetProject,
): { state: ConditionsState; differences: ((typeof shortFields)[number] | 'start' | 'mileage')[] } {
  const mine = readBudgetConditions(rateRules)
  const theirs = readTimesheetConditions(timesheetProject)
  const differences = [
    ...shortFields.filter((field) => mine[field] !== theirs?.[field]),
    ...(theirs && budgetOvertimeStart(rateRules) !== timesheetOvertimeStart(timesheetProject)
      ? (['start'] as const)
      : []),
    ...(mine.mileage === mileageRateOf(timesheetProject) ? [] : (['mileage'] as const)),
  ]
  const state = isGoverned(timesheetProject) ? 'agreementLocked' : differences.length ? 'divergent' : 'inSync'
  return { state, differences }
}
