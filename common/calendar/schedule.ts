import { defaultRegion, ruledHolidays } from '../holidays'
import { dayNumber, weekdayOf } from '../wallTime'
import { type ScheduleType, scheduleTypes } from './eventTypes'

export interface Period {
  id?: string
  /** First day ("YYYY-MM-DD"). The last one, `end`, belongs to the period. */
  start: string
  end: string
}

/** What of a project says on which days people work. */
export interface ScheduledProject<P extends Period = Period> {
  shootSchedule?: { prepPeriods?: P[]; shootingPeriods?: P[]; returnDays?: P[] }
  travelDays?: P[]
  calendarRegion?: string
  excludeWeekendsFromCalendar?: boolean
  excludeHolidaysFromCalendar?: boolean
}

/** The days that a project leaves out, though its periods span them. */
export interface CalendarExclusions {
  excludeWeekends: boolean
  excludeHolidays: boolean
  /** Days ("YYYY-MM-DD") that count as holidays. */
  holidays: readonly string[]
}

/** The holidays of a year in a region. */
export type HolidaysOf = (year: number, region: string) => readonly string[]

const none: CalendarExclusions = { excludeWeekends: false, excludeHolidays: false, holidays: [] }

export function calendarExclusions(
  project: ScheduledProject | null | undefined,
  holidaysOf: HolidaysOf = ruledHolidays,
): CalendarExclusions {
  if (!project?.excludeWeekendsFromCalendar && !project?.excludeHolidaysFromCalendar) return none
  const excludeHolidays = Boolean(project.excludeHolidaysFromCalendar)
  return {
    excludeWeekends: Boolean(project.excludeWeekendsFromCalendar),
    excludeHolidays,
    holidays: excludeHolidays
      ? yearsOf(project).flatMap((year) => holidaysOf(year, project.calendarRegion || defaultRegion))
      : [],
  }
}

/** The years in which something begins or ends. */
function yearsOf(project: ScheduledProject): number[] {
  const days = scheduleTypes
    .flatMap((type) => periodsOf(project, type))
    .flatMap(({ start, end }) => [start, end])
    .filter((day) => !Number.isNaN(dayNumber(day)))
  return [...new Set(days.map((day) => Number(day.slice(0, 4))))]
}

/** Answers for a day number whether the project leaves that day out. */
export function leavesOut({ excludeWeekends, excludeHolidays, holidays }: CalendarExclusions) {
  const free = new Set(excludeHolidays ? holidays.map(dayNumber) : [])
  return (day: number): boolean => {
    const weekday = weekdayOf(day)
    return (excludeWeekends && (weekday === 0 || weekday === 6)) || free.has(day)
  }
}

/** So many days a period may have: a longer one is a typing error, such as a wrong year. */
export const longestPeriod = 366

/** Whether a period is longer than anybody shoots: its days are not counted. */
export const isTooLong = (start: string, end: string) => dayNumber(end) - dayNumber(start) >= longestPeriod

/** A period that ends before it starts, or after more than `longest` days, counts as its first day. */
export function spanOf(
  { start, end }: Partial<Period>,
  longest = longestPeriod,
): { first: number; last: number } | null {
  const first = dayNumber(start || end)
  if (Number.isNaN(first)) return null
  const last = dayNumber(end || start)
  return { first, last: last >= first && last - first < longest ? last : first }
}

const daysWithin = ({ first, last }: { first: number; last: number }) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index)

export function daysOf(period: Partial<Period>, exclusions?: CalendarExclusions, longest?: number): number[] {
  const span = spanOf(period, longest)
  if (!span) return []
  const isLeftOut = exclusions && leavesOut(exclusions)
  return isLeftOut ? daysWithin(span).filter((day) => !isLeftOut(day)) : daysWithin(span)
}

export const periodLists = {
  prep: 'prepPeriods',
  shooting: 'shootingPeriods',
  return: 'returnDays',
} as const

export const periodsOf = <P extends Period>(project: ScheduledProject<P>, type: ScheduleType): readonly P[] =>
  (type === 'travel' ? project.travelDays : project.shootSchedule?.[periodLists[type]]) ?? []

export const keyOf = ({ id }: Period, place: number): string => id ?? `#${place}`

/** A period of a project's schedule as calendars show it. Days are counted since 1970. */
export interface ShownPeriod {
  type: ScheduleType
  /** Finds the period again in its list: the id of the period, or "#" and its place. */
  key: string
  first: number
  last: number
  /** The days on which people work; they can be none. */
  days: readonly number[]
}

/** Everything that a schedule spans. Journeys are never left out: people travel on Sundays. */
export function shownPeriods(project: ScheduledProject, holidaysOf?: HolidaysOf): ShownPeriod[] {
  const isLeftOut = leavesOut(calendarExclusions(project, holidaysOf))
  return scheduleTypes.flatMap((type) =>
    periodsOf(project, type).flatMap((period, place) => {
      const span = spanOf(period)
      if (!span) return []
      const days = daysWithin(span).filter((day) => type === 'travel' || !isLeftOut(day))
      return [{ type, key: keyOf(period, place), ...span, days }]
    }),
  )
}
