import { isTooLong } from '@common/calendar/schedule'
import { dayNumber, toDay } from '@common/wallTime'
import type { Project, SchedulePeriod, ShootSchedule } from '@/types'

const lists = { prep: 'prepPeriods', shooting: 'shootingPeriods', return: 'returnDays' } as const

export interface FoundPeriod {
  type: keyof typeof lists
  /** The period's place in its list. */
  index: number
  period: SchedulePeriod
}

/** Whether a period spans a day. Without an end, or with one that can only be a slip, it is the day of its start. */
export function spansDay({ start = '', end }: Partial<SchedulePeriod>, date: string): boolean {
  const day = dayNumber(date.slice(0, 10))
  const first = dayNumber(start.slice(0, 10))
  const last = end && !isTooLong(start.slice(0, 10), end.slice(0, 10)) ? dayNumber(end.slice(0, 10)) : first
  return first <= day && day <= Math.max(first, last)
}

/** The first period of the schedule that spans a day: prep before shooting before return. */
export function findSchedulePeriodForDate(
  project: Pick<Project, 'shootSchedule'> | null | undefined,
  date: string,
  types: readonly FoundPeriod['type'][] = ['prep', 'shooting', 'return'],
): FoundPeriod | null {
  for (const type of types) {
    const periods = project?.shootSchedule?.[lists[type]]
    if (!Array.isArray(periods)) continue
    const index = periods.findIndex((period) => period && spansDay(period, date))
    const period = periods[index]
    if (period) return { type, index, period }
  }
  return null
}

const neighbours = (earlier: SchedulePeriod, later: SchedulePeriod) =>
  dayNumber(earlier.end || earlier.start) + 1 === dayNumber(later.start)

/** Gives one shooting day its place: a period splits where the place changes, and joins where it no longer does. */
export function withPlaceOnDay(schedule: ShootSchedule, date: string, locationId: string): ShootSchedule {
  const found = findSchedulePeriodForDate({ shootSchedule: schedule }, date, ['shooting'])
  if (!found || found.period.locationId === locationId) return schedule
  const { period, index } = found
  const day = dayNumber(date)
  const parts = [
    { ...period, end: toDay(day - 1) },
    { ...period, start: date, end: date, locationId },
    { ...period, start: toDay(day + 1), end: period.end || period.start },
  ]
    .filter(({ start, end }) => start <= end)
    // The first part stays the period that others know.
    .map((part, place) => (place ? { ...part, id: `${period.id}-${part.start}` } : part))
  const touched = new Set<SchedulePeriod>(parts)
  const joined: SchedulePeriod[] = []
  for (const next of schedule.shootingPeriods.toSpliced(index, 1, ...parts)) {
    const before = joined.at(-1)
    const isRun = before && before.locationId === next.locationId && neighbours(before, next)
    if (isRun && (touched.has(before) || touched.has(next))) {
      const run = { ...before, end: next.end || next.start }
      touched.add(run)
      joined[joined.length - 1] = run
    } else joined.push(next)
  }
  return { ...schedule, shootingPeriods: joined }
}
