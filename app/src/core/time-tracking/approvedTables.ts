import { projects } from '@/data/records/projects'
import type { TimeEntry } from '@/data/records/timeEntries'
import { buildTimesheetCsv } from '@/data/time-tracking'
import { getLocale, translate } from '@/i18n'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { getProjectAccess } from '../collab'
import { getRecords } from '../records'
import { fetchHandedInWeeks } from './useHandedInWeeks'

/**
 * The approved weeks of the crew as tables, by their names in a backup: they live on the server alone. Rejects without a
 * network.
 */
export async function readApprovedTables(): Promise<Record<string, string>> {
  const tables: Record<string, string> = {}
  const shared = getRecords(projects).filter(({ id }) => {
    const { isShared, isOwner } = getProjectAccess(id)
    return isShared && isOwner
  })
  for (const { id } of shared) {
    for (const week of await fetchHandedInWeeks(id)) {
      if (week.status !== 'approved') continue
      const { project_name: project, week_start: monday, summary, entries } = week
      const name = [project, summary.crewName, monday].filter(Boolean).join(', ')
      const days = entries.map((day) => ({ ...day, pauseMinutes: day.breakMinutes }) as unknown as TimeEntry)
      // Somebody may keep two timesheets of one week.
      const table = buildTimesheetCsv(days, { id: week.timesheet_id, name }, translate, getLocale())
      // By the first sign spreadsheet programs know how umlauts are written.
      tables[`timesheets/${toSafeFileName(name)} (${week.id.slice(0, 8)}).csv`] = `\uFEFF${table}`
    }
  }
  return tables
}
