/*
 * Turns a chosen preset or own days into a first and last day, and finds the earlier days to
 * compare them with. Days are "YYYY-MM-DD" text, so they can be cut and compared as strings, and
 * become day or month numbers only for arithmetic. The preset stays with the resolved period
 * because previousPeriod needs it to choose between stepping back by months and by a count of
 * days.
 */
import { dayNumber, monthNumber, toDay, toMonth, twoDigits } from '@common/wallTime'
import { toIsoDay } from '@/shared/utils/dates'

export const overviewPresets = [
  'this-month',
  'last-month',
  'this-quarter',
  'this-year',
  'last-year',
  'custom',
] as const
export type OverviewPreset = (typeof overviewPresets)[number]

export interface OverviewPeriod {
  preset: OverviewPreset
  /** "YYYY-MM-DD", both included. */
  from: string
  to: string
}

const isPreset = (name: unknown): name is OverviewPreset => overviewPresets.some((each) => each === name)

/** The days that a choice means today, by the calendar of this device. */
export function resolveOverviewPeriod(
  chosen: string | { preset?: string | undefined; from?: string | undefined; to?: string | undefined },
  now = new Date(),
): OverviewPeriod {
  const { preset: wanted, from = '', to = '' } = typeof chosen === 'string' ? { preset: chosen } : chosen
  const preset = isPreset(wanted) ? wanted : 'this-year'
  const today = toIsoDay(now)
  const year = Number(today.slice(0, 4))
  const month = Number(today.slice(5, 7))
  const thisYear = { preset, from: `${year}-01-01`, to: today }
  switch (preset) {
    case 'this-month':
      return { preset, from: `${today.slice(0, 7)}-01`, to: today }
    case 'last-month': {
      const last = toDay(dayNumber(`${today.slice(0, 7)}-01`) - 1)
      return { preset, from: `${last.slice(0, 7)}-01`, to: last }
    }
    case 'this-quarter':
      // Goes back to the first month of the quarter: May is 5 - (4 % 3) = 4, so April.
      return { preset, from: `${year}-${twoDigits(month - ((month - 1) % 3))}-01`, to: today }
    case 'last-year':
      return { preset, from: `${year - 1}-01-01`, to: `${year - 1}-12-31` }
    case 'custom':
      // A range that ends before it starts gives way to this year.
      return dayNumber(from) <= dayNumber(to) ? { preset, from, to } : thisYear
    default:
      return thisYear
  }
}

/**
 * "custom" has no entry, which sends previousPeriod to counting days.
 */
const monthsOf: Partial<Record<OverviewPreset, number>> = {
  'this-month': 1,
  'last-month': 1,
  'this-quarter': 3,
  'this-year': 12,
  'last-year': 12,
}

/** The same day of an earlier month, or the last one of a shorter month. */
function monthsBefore(day: string, months: number, isEnd: boolean): string {
  const count = monthNumber(day) - months
  const month = toMonth(count)
  const next = `${toMonth(count + 1)}-01`
  const last = toDay(dayNumber(next) - 1)
  // Only an end sticks to the end of its month: 29 February 2024 goes back to 31 January, not to
  // the 29th.
  const isLast = isEnd && toDay(dayNumber(day) + 1).endsWith('-01')
  // 30 March would become "2026-02-30", which sorts after "2026-02-28" and is replaced by it.
  return isLast || `${month}${day.slice(7)}` > last ? last : `${month}${day.slice(7)}`
}

/** What a period is compared with: as many days of the month, quarter or year before. */
export function previousPeriod({ preset, from, to }: OverviewPeriod): { from: string; to: string } {
  const months = monthsOf[preset]
  if (months) return { from: monthsBefore(from, months, false), to: monthsBefore(to, months, true) }
  const start = dayNumber(from)
  const end = dayNumber(to)
  return { from: toDay(start - (end - start) - 1), to: toDay(start - 1) }
}

export const isWholeYear = ({ from, to }: Pick<OverviewPeriod, 'from' | 'to'>): boolean =>
  from.endsWith('-01-01') && to === `${from.slice(0, 4)}-12-31`
