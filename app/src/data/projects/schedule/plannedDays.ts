import { scheduleTypes } from '@common/calendar/eventTypes'
import { daysOf, periodsOf } from '@common/calendar/schedule'
import { getCalendarExclusions, type ScheduledProject } from './calendarExclusions'

/** Each day, counted since 1970, on which a project plans anything: prep, shoot, return or a journey, in their order. */
export function plannedDaysOf(project: ScheduledProject | null | undefined): number[] {
  if (!project) return []
  const exclusions = getCalendarExclusions(project)
  const days = scheduleTypes.flatMap((type) =>
    // People travel on Sundays, too.
    periodsOf(project, type).flatMap((period) => daysOf(period, type === 'travel' ? undefined : exclusions)),
  )
  return [...new Set(days)].sort((one, other) => one - other)
}
