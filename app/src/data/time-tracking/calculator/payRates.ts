import { roundMoney } from '@common/money'
import type { Agreement } from '@/data/records/customAgreements'
import type { EarlierRate, TimesheetProject, TravelDayRule } from '@/data/records/timesheetProjects'
import { readFigure } from '../rateRules'

type Rate = TimesheetProject['rate']

const standardDayOf = (agreement: Agreement) => readFigure(agreement.standardDailyHours) || 10

/** The price of one hour; 0 where there is none. */
export function hourlyRate(
  amount: unknown,
  type: unknown,
  standardDailyHours: number | undefined,
  standardWeeklyHours: number | undefined,
  hourlyRateOverride?: unknown,
): number {
  const override = readFigure(hourlyRateOverride)
  if (override) return override
  const paid = readFigure(amount) ?? 0
  if (type === 'hourly') return paid
  const day = standardDailyHours || 10
  return paid / (type === 'weekly' ? standardWeeklyHours || day * 5 : day)
}

/** What the hours and days of an engagement cost. */
export interface Prices {
  /** The price of an hour of overtime, and what surcharges are counted from. */
  hour: number
  /** The price of a plain hour, where hours are paid one by one. */
  plainHour: number
  day: number
  isPaidByDay: boolean
  standardDay: number
}

export function pricesOf(rate: Rate, agreement: Agreement, override?: unknown): Prices {
  const { amount, type } = rate ?? {}
  const { standardWeeklyHours } = agreement
  const standardDay = standardDayOf(agreement)
  const plainHour = hourlyRate(amount, type, standardDay, standardWeeklyHours)
  const isPaidByDay = type !== 'hourly' && type !== 'weekly'
  return {
    hour: hourlyRate(amount, type, standardDay, standardWeeklyHours, override),
    plainHour,
    day: isPaidByDay ? (readFigure(amount) ?? 0) : plainHour * standardDay,
    isPaidByDay,
    standardDay,
  }
}

/** What an engagement pays, apart from its currency and rules. */
export type RateTerms = Omit<EarlierRate, 'id' | 'until'>

/** What was agreed for a day: another rate holds from its own first day on. */
export function rateOn(
  { rate, conditions, earlierRates = [] }: Pick<TimesheetProject, 'rate' | 'conditions' | 'earlierRates'>,
  date: string,
): RateTerms {
  const earlier = earlierRates
    .filter(({ until }) => date <= until)
    .reduce<EarlierRate | undefined>(
      (first, one) => (first && first.until <= one.until ? first : one),
      undefined,
    )
  const terms = earlier ?? { ...rate, hourlyRateOverride: conditions?.hourlyRateOverride }
  const { amount, type, hourlyRateOverride, coversHours, longWeekAmount, longWeekHours } = terms
  return {
    amount,
    type,
    hourlyRateOverride,
    ...(type === 'weekly' && coversHours && { coversHours, longWeekAmount, longWeekHours }),
  }
}

/** The step of a travel day that holds for so many hours. */
export function findTravelRule(
  hours: number,
  rules: readonly TravelDayRule[] = [],
): TravelDayRule | undefined {
  const limit = ({ maxHours }: TravelDayRule) => readFigure(maxHours) ?? Number.POSITIVE_INFINITY
  return rules.toSorted((a, b) => (limit(a) < limit(b) ? -1 : 1)).find((rule) => limit(rule) >= hours)
}

/** What a partial day pays, such as one of travel. */
export function applyDayRateTiers(hours: number, dayRate: number, rules?: readonly TravelDayRule[]): number {
  if (!(dayRate > 0)) return 0
  return roundMoney((dayRate * (findTravelRule(hours, rules)?.dayRatePercent ?? 100)) / 100)
}
