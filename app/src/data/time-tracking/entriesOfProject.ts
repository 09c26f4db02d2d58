/*
 * Collects the time entries of a project by way of the timesheets linked to it, leaving out
 * deleted sheets and deleted entries; `isWanted` can narrow the sheets further.
 */
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'

/** The entries of the timesheets that somebody linked to the project. */
export function entriesOfProject(
  projectId: string,
  timesheetProjects: readonly TimesheetProject[],
  timeEntries: readonly TimeEntry[],
  isWanted = (_: TimesheetProject) => true,
) {
  // A set keeps the lookup for each entry cheap.
  const linked = new Set(
    timesheetProjects
      .filter((sheet) => !sheet.deleted && sheet.linkedProjectId === projectId && isWanted(sheet))
      .map(({ id }) => id),
  )
  return timeEntries.filter((entry) => !entry.deleted && linked.has(entry.timesheetProjectId))
}
