import { leavesOut } from '@common/calendar/schedule'
import { dayNumber, toDay } from '@common/wallTime'
import type { SchedulePeriod } from '@/types'
import { getCalendarExclusions, type ScheduledProject } from './calendarExclusions'

export interface ScheduleSpan {
  /** "YYYY-MM-DD" of the first and last day of prep, shoot and return. */
  first: string
  last: string
  /** Each day between them, as a `ScheduleStrip` shows it. */
  days: ('shoot' | 'short' | 'off')[]
}

/** A longer span comes from a wrong year; its single days would say nothing. */
const longestSpan = 731

/** The span from the first day of a production to its last; null while nothing is planned. */
export function spanOfSchedule(project: ScheduledProject): ScheduleSpan | null {
  const schedule = project.shootSchedule
  const isLeftOut = leavesOut(getCalendarExclusions(project))
  const read = (periods: readonly SchedulePeriod[] | undefined, kind: 'shoot' | 'short') =>
    (Array.isArray(periods) ? periods : []).flatMap((period) => {
      const start = dayNumber(period?.start)
      const end = period?.end ? dayNumber(period.end) : start
      return end >= start ? [{ start, end, kind }] : []
    })
  const periods = [
    ...read(schedule?.prepPeriods, 'short'),
    ...read(schedule?.returnDays, 'short'),
    ...read(schedule?.shootingPeriods, 'shoot'), // last: a day of both is a shooting day
  ]
  if (!periods.length) return null
  const first = Math.min(...periods.map(({ start }) => start))
  const last = Math.max(...periods.map(({ end }) => end))
  const length = last - first + 1
  const days: ScheduleSpan['days'] = length > longestSpan ? [] : new Array(length).fill('off')
  if (days.length) {
    for (const { start, end, kind } of periods) days.fill(kind, start - first, end - first + 1)
  }
  return {
    first: toDay(first),
    last: toDay(last),
    days: days.map((day, index) => (isLeftOut(first + index) ? 'off' : day)),
  }
}
