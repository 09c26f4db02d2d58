/*
 * Names a timesheet file after the person, the project and its period. The period starts at the
 * first entry in the list that has a date, without sorting, and lasts seven days or, with
 * `isMonth`, until that month ends.
 */
import { dayNumber, toDay } from '@common/wallTime'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { monthFrom } from '@/shared/utils/calendarDays'

/**
 * Replaces nothing but white space, so "Night, Shoot" keeps its comma: "Night,-Shoot".
 */
const hyphenated = (text: string) => text.trim().replace(/\s+/g, '-')

/** English names begin with the month. */
function dayText(day: number, locale: string): string {
  if (Number.isNaN(day)) return '00.00'
  const [, month, date] = toDay(day).split('-')
  return locale === 'de' ? `${date}.${month}` : `${month}.${date}`
}

/** "Dira-Riviz-Night-Shoot-03.03-03.09.2025.pdf": who, what, and the first and last day. Its table is called the same. */
export function timesheetFileName(
  entries: readonly TimeEntry[],
  { name, crewMemberName }: TimesheetProject,
  { employeeName = '', locale = 'en', isMonth = false, year = new Date().getFullYear(), ending = 'pdf' } = {},
): string {
  const crew = hyphenated(crewMemberName || employeeName || 'Timesheet')
  const start = dayNumber(entries.find(({ date }) => date)?.date)
  const end = isMonth ? monthFrom(start, 1) - 1 : start + 6
  // The year belongs to the last day: a week from 2025-12-29 ends on 2026-01-04 and is named 2026.
  const endYear = Number.isNaN(end) ? year : toDay(end).slice(0, 4)
  return `${crew}-${hyphenated(name || 'Project')}-${dayText(start, locale)}-${dayText(end, locale)}.${endYear}.${ending}`
}
