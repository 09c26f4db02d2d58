import { type CalendarExclusions, calendarExclusions } from '@common/calendar/schedule'
import { getRegionHolidays } from '@/data/time-tracking'
import type { Project } from '@/types'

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
export const getCalendarExclusions = (project: ScheduledProject | null | undefined): CalendarExclusions =>
  calendarExclusions(project, getRegionHolidays)
