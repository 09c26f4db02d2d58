import { dayNumber, toDay } from '@common/wallTime'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { monthFrom } from '@/shared/utils/calendarDays'

const hyphenated = (text: string) => text.trim().replace(/\s+/g, '-')
const monthAndDay = (day: number) => (Number.isNaN(day) ? '00.00' : toDay(day).slice(5).replace('-', '.'))

/** "Dira-Riviz-Night-Shoot-03.03-03.09.2025.pdf": who, what, and the first and last day. */
export function timesheetFileName(
  entries: readonly TimeEntry[],
  { name, crewMemberName }: TimesheetProject,
  { employeeName = '', isMonth = false, year = new Date().getFullYear() } = {},
): string {
  const crew = hyphenated(crewMemberName || employeeName || 'Timesheet')
  const start = dayNumber(entries.find(({ date }) => date)?.date)
  const end = isMonth ? monthFrom(start, 1) - 1 : start + 6
  const endYear = Number.isNaN(end) ? year : toDay(end).slice(0, 4)
  return `${crew}-${hyphenated(name || 'Project')}-${monthAndDay(start)}-${monthAndDay(end)}.${endYear}.pdf`
}
