import type { ScheduleType } from '@common/calendar/eventTypes'
import * as schedule from '@common/calendar/schedule'
import { keyOf, periodLists, periodsOf } from '@common/calendar/schedule'
import { dayNumber, toDay } from '@common/wallTime'
import { getRegionHolidays } from '@/data/time-tracking'
import type { Project, SchedulePeriod } from '@/types'
import { entriesOfProject } from './entries'

export const shownPeriods = (project: schedule.ScheduledProject) =>
  schedule.shownPeriods(project, getRegionHolidays)

function withPeriods(project: Project, type: ScheduleType, periods: SchedulePeriod[]): Project {
  if (type === 'travel') {
    return {
      ...project,
      travelDays: periods.map((period, place) => ({ ...period, id: keyOf(period, place) })),
    }
  }
  const empty = { prepPeriods: [], shootingPeriods: [], returnDays: [] }
  return { ...project, shootSchedule: { ...empty, ...project.shootSchedule, [periodLists[type]]: periods } }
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
function movePeriod(project: Project, type: ScheduleType, key: string, days: number): Project {
  const period = periodsOf(project, type).find((candidate, place) => keyOf(candidate, place) === key)
  if (!period || !days) return project
  const moved = (day: string) => {
    const number = dayNumber(day)
    return Number.isNaN(number) ? day : toDay(number + days)
  }
  return changePeriod(project, type, key, { start: moved(period.start), end: moved(period.end) })
}

/** Moves the period that an entry of the calendar shows by so many days, or only its end. */
export function applyCalendarEventEdit(
  project: Project,
  eventId: string,
  { days, edge }: { days: number; edge?: 'end' },
): Project {
  const entry = entriesOfProject(project).find(({ id }) => id === eventId)
  if (entry?.source !== 'schedule') return project
  const { type, key, first, last } = entry
  return edge
    ? changePeriod(project, type, key, { end: toDay(Math.max(first, last + days)) })
    : movePeriod(project, type, key, days)
}
