import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'

interface Sought {
  /** "YYYY-MM-DD" */
  date: string
  entries: readonly TimeEntry[]
  /** The timesheet that somebody looked at last. */
  chosenId: string
}

/**
 * A project has several timesheets where somebody has two roles, or comes again: the one that has the day, else one that
 * was kept then.
 */
export function sheetOfProject(
  sheets: readonly TimesheetProject[],
  { date, entries, chosenId }: Sought,
): TimesheetProject | undefined {
  const logged = new Set(
    entries.flatMap((entry) => (entry.date === date && !entry.deleted ? entry.timesheetProjectId : [])),
  )
  const isKeptThen = ({ startDate, endDate }: TimesheetProject) =>
    Boolean(startDate && startDate <= date && date <= (endDate || date))
  const fitting = [sheets.filter(({ id }) => logged.has(id)), sheets.filter(isKeptThen), sheets]
  const found = fitting.find((some) => some.length)
  return found?.find(({ id }) => id === chosenId) ?? found?.[0]
}
