import { findProject } from '@/core/projects'
import { getRecord } from '@/core/records'
import { findSchedulePeriodForDate, spansDay } from '@/data/projects'
import type { TimeEntry } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import type { DayType } from '@/data/time-tracking'

const kinds = { shooting: 'SHOOT', prep: 'PREP', return: 'RETURN' } as const

/** What the project of a timesheet plans for a day; a day of several things is a shooting day, and last of all a journey. */
export function plannedKind(sheetId: string, date: string): DayType | undefined {
  const project = findProject(getRecord(timesheetProjects, sheetId)?.linkedProjectId ?? '')
  const found = findSchedulePeriodForDate(project, date, ['shooting', 'prep', 'return'])
  if (found) return kinds[found.type]
  return project?.travelDays?.some((journey) => spansDay(journey, date)) ? 'TRAVEL' : undefined
}

/** The kind of a day; as long as nothing is noted there, the one that it will have. */
export const kindOfDay = (sheetId: string, date: string, entry: TimeEntry | undefined): string =>
  (entry ? entry.dayType : plannedKind(sheetId, date)) || 'SHOOT'
