import { longestPeriod } from '@common/calendar/schedule'
import { dayNumber, toDay, weekdayOf } from '@common/wallTime'
import { toIsoDay } from '@/shared/utils/dates'
import type { ShootSchedule } from '@/types'
import { getCalendarExclusions, type ScheduledProject } from './calendarExclusions'

export interface ShootingDayOptions {
  excludeWeekends?: boolean
  excludeHolidays?: boolean
  /** Calendar days as "YYYY-MM-DD", or as dates in local time. */
  holidays?: readonly (string | Date)[]
}

/** The calendar day ("YYYY-MM-DD") of each shooting day, by its number from 1. */
export function numberShootingDays(
  schedule: Pick<ShootSchedule, 'shootingPeriods'> | null | undefined,
  { excludeWeekends = false, excludeHolidays = false, holidays = [] }: ShootingDayOptions = {},
): Record<number, string> {
  const free = new Set(
    excludeHolidays
      ? holidays.map((day) => (typeof day === 'string' ? dayNumber(day) : dayNumber(toIsoDay(day))))
      : [],
  )
  const days: Record<number, string> = {}
  let number = 1
  for (const period of schedule?.shootingPeriods ?? []) {
    const first = dayNumber(period?.start)
    const last = period?.end ? dayNumber(period.end) : first
    if (!(last >= first) || last - first >= longestPeriod) continue
    for (let day = first; day <= last; day++) {
      const weekday = weekdayOf(day)
      if ((excludeWeekends && (weekday === 0 || weekday === 6)) || free.has(day)) continue
      days[number++] = toDay(day)
    }
  }
  return days
}

/**
 * Each shooting day once and in the order of the calendar, however the periods overlap, without those that the project
 * leaves out: what people count.
 */
export const listShootingDays = (project: ScheduledProject | null | undefined): string[] =>
  [
    ...new Set(Object.values(numberShootingDays(project?.shootSchedule, getCalendarExclusions(project)))),
  ].sort()
