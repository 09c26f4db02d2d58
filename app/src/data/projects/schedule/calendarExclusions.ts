import { dayNumber, weekdayOf } from '@common/wallTime'
import { getRegionHolidays } from '@/data/time-tracking'
import type { Project, SchedulePeriod } from '@/types'

/** What of a project says on which days people work. */
export type ScheduledProject = Pick<
  Project,
  | 'shootSchedule'
  | 'travelDays'
  | 'calendarRegion'
  | 'excludeWeekendsFromCalendar'
  | 'excludeHolidaysFromCalendar'
>

/** The days that a project leaves out, though its periods span them. */
export interface CalendarExclusions {
  excludeWeekends: boolean
  excludeHolidays: boolean
  /** "YYYY-MM-DD" */
  holidays: readonly string[]
}

const none: CalendarExclusions = { excludeWeekends: false, excludeHolidays: false, holidays: [] }

export function getCalendarExclusions(project: ScheduledProject | null | undefined): CalendarExclusions {
  if (!project?.excludeWeekendsFromCalendar && !project?.excludeHolidaysFromCalendar) return none
  const excludeHolidays = Boolean(project.excludeHolidaysFromCalendar)
  return {
    excludeWeekends: Boolean(project.excludeWeekendsFromCalendar),
    excludeHolidays,
    holidays: excludeHolidays
      ? yearsOf(project).flatMap((year) => getRegionHolidays(year, project.calendarRegion || 'de-by'))
      : [],
  }
}

/** The years in which something begins or ends, and those between them. */
function yearsOf({ shootSchedule, travelDays = [] }: ScheduledProject): number[] {
  const { prepPeriods = [], shootingPeriods = [], returnDays = [] } = shootSchedule ?? {}
  const periods: Partial<SchedulePeriod>[] = [
    ...prepPeriods,
    ...shootingPeriods,
    ...returnDays,
    ...travelDays,
  ]
  const days = periods
    .flatMap(({ start, end }) => [start, end])
    .filter((day) => !Number.isNaN(dayNumber(day)))
  return [...new Set(days.map((day) => Number(day?.slice(0, 4))))]
}

/** Answers for a day number whether the project leaves that day out. */
export function leavesOut({ excludeWeekends, excludeHolidays, holidays }: CalendarExclusions) {
  const free = new Set(excludeHolidays ? holidays.map(dayNumber) : [])
  return (day: number): boolean => {
    const weekday = weekdayOf(day)
    return (excludeWeekends && (weekday === 0 || weekday === 6)) || free.has(day)
  }
}
