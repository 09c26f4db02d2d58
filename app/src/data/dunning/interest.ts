import { roundMoney } from '@common/money'
import { dayNumber, toDay } from '@common/wallTime'
import type { ProfileFinancials } from '@/data/companies'

const dayIn = (value: unknown): number =>
  typeof value === 'string' ? dayNumber(value.slice(0, 10)) : Number.NaN

/** A day some days later; null for what begins with no day of the calendar. */
export function addDaysIso(date: unknown, days: number): string | null {
  const day = dayIn(date)
  return Number.isNaN(day) ? null : toDay(day + days)
}

export interface InterestPeriod {
  from: string
  /** No longer part of it. */
  to: string
  /** The base rate, in percent. */
  rate: number
}

/** "2026-07-01" for each day of autumn: the Bundesbank sets the base rate each January and July. */
export const halfYearOf = (day: string): string =>
  `${day.slice(0, 4)}-${day.slice(5, 7) < '07' ? '01' : '07'}-01`

/** The day since which another base rate may hold than the one that is known; nothing while that is the last. */
export const newRateSince = (
  {
    basiszinssatzCurrent,
    basiszinssatzAsOf,
  }: Pick<ProfileFinancials, 'basiszinssatzCurrent' | 'basiszinssatzAsOf'>,
  day: string,
): string | undefined =>
  basiszinssatzCurrent !== null && basiszinssatzAsOf && basiszinssatzAsOf < halfYearOf(day)
    ? halfYearOf(day)
    : undefined

/** The base rate changes twice a year: one period for each. Whoever enters one later may do so in any order. */
export function splitInterestPeriods(
  start: string,
  end: string,
  fallbackRate: number,
  history: readonly { rate: number; effectiveFrom: string }[],
): InterestPeriod[] {
  const first = dayIn(start)
  const last = dayIn(end)
  const known = history
    .map(({ rate, effectiveFrom }) => ({ rate, day: dayIn(effectiveFrom) }))
    .filter(({ day }) => !Number.isNaN(day))
    .toSorted((one, other) => one.day - other.day)
  const opening = known.findLast(({ day }) => day <= first)?.rate ?? fallbackRate
  const breaks = [{ day: first, rate: opening }, ...known.filter(({ day }) => day > first && day < last)]
  return breaks.flatMap(({ day, rate }, index) => {
    const to = breaks[index + 1]?.day ?? last
    return to > day ? { from: toDay(day), to: toDay(to), rate } : []
  })
}

/** The interest for late payment, for each day that has 365 of a year, rounded once. */
export const computeVerzugszinsen = (
  openAmount: number,
  spread: number,
  periods: readonly InterestPeriod[],
): number =>
  roundMoney(
    periods.reduce(
      (sum, { from, to, rate }) =>
        sum + (((openAmount * (rate + spread)) / 100) * (dayNumber(to) - dayNumber(from))) / 365,
      0,
    ),
  )
