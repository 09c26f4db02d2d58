import { dayNumber, toDay } from '@common/wallTime'
import {
  type CalendarExclusions,
  getCalendarExclusions,
  isTooLong,
  leavesOut,
  type ScheduledProject,
} from '@/data/projects'
import type { Project, SchedulePeriod } from '@/types'
import { type ScheduleType, scheduleTypes } from './eventTypes'

/** A period of a project's schedule as calendars show it. Days are counted since 1970. */
export interface ShownPeriod {
  type: ScheduleType
  /** Finds the period again in its list: its id, or "#" and its place. */
  key: string
  first: number
  last: number
  /** The days on which people work; they can be none. */
  days: readonly number[]
}

/** A period that ends before it starts, or after more than a year, counts as its first day. */
export function spanOf({ start, end }: Partial<SchedulePeriod>): { first: number; last: number } | null {
  const first = dayNumber(start || end)
  if (Number.isNaN(first)) return null
  const last = dayNumber(end || start)
  return { first, last: last >= first && !isTooLong(toDay(first), toDay(last)) ? last : first }
}

export function daysOf(period: Partial<SchedulePeriod>, exclusions?: CalendarExclusions): number[] {
  const span = spanOf(period)
  if (!span) return []
  const days = Array.from({ length: span.last - span.first + 1 }, (_, index) => span.first + index)
  const isLeftOut = exclusions && leavesOut(exclusions)
  return isLeftOut ? days.filter((day) => !isLeftOut(day)) : days
}

const listNames = { prep: 'prepPeriods', shooting: 'shootingPeriods', return: 'returnDays' } as const

export const periodsOf = (project: ScheduledProject, type: ScheduleType): readonly SchedulePeriod[] =>
  (type === 'travel' ? project.travelDays : project.shootSchedule?.[listNames[type]]) ?? []

export const keyOf = ({ id }: SchedulePeriod, place: number): string => id ?? `#${place}`

/** Everything that a schedule spans. Journeys are never left out: people travel on Sundays. */
export function shownPeriods(project: ScheduledProject): ShownPeriod[] {
  const exclusions = getCalendarExclusions(project)
  return scheduleTypes.flatMap((type) =>
    periodsOf(project, type).flatMap((period, place) => {
      const span = spanOf(period)
      const days = daysOf(period, type === 'travel' ? undefined : exclusions)
      return span ? [{ type, key: keyOf(period, place), ...span, days }] : []
    }),
  )
}

function withPeriods(project: Project, type: ScheduleType, periods: SchedulePeriod[]): Project {
  if (type === 'travel')
    return {
      ...project,
      travelDays: periods.map((period, place) => ({ ...period, id: keyOf(period, place) })),
    }
  const empty = { prepPeriods: [], shootingPeriods: [], returnDays: [] }
  return { ...project, shootSchedule: { ...empty, ...project.shootSchedule, [listNames[type]]: periods } }
}

/** Adds a period; a row that waits for its first date gives way to it. */
export function addPeriod(
  project: Project,
  type: ScheduleType,
  period: SchedulePeriod & { id: string },
): Project {
  const others = periodsOf(project, type).filter(({ start, end }) => start || end)
  return withPeriods(project, type, [...others, period])
}

export const removePeriod = (project: Project, type: ScheduleType, key: string): Project =>
  withPeriods(
    project,
    type,
    periodsOf(project, type).filter((period, place) => keyOf(period, place) !== key),
  )

export function changePeriod(
  project: Project,
  type: ScheduleType,
  key: string,
  fields: Partial<SchedulePeriod>,
): Project {
  const periods = periodsOf(project, type)
  const place = periods.findIndex((period, index) => keyOf(period, index) === key)
  const period = periods[place]
  return period ? withPeriods(project, type, periods.with(place, { ...period, ...fields })) : project
}

/** Moves the whole period; it keeps its length. */
export function movePeriod(project: Project, type: ScheduleType, key: string, days: number): Project {
  const period = periodsOf(project, type).find((candidate, place) => keyOf(candidate, place) === key)
  if (!period || !days) return project
  const moved = (day: string) => {
    const number = dayNumber(day)
    return Number.isNaN(number) ? day : toDay(number + days)
  }
  return changePeriod(project, type, key, { start: moved(period.start), end: moved(period.end) })
}
