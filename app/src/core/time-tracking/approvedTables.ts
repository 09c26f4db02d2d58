import { getCurrentUid } from '@/data/auth'
import { sharedProjects } from '@/data/records/sharedProjects'
import type { TimeEntry } from '@/data/records/timeEntries'
import { buildTimesheetCsv } from '@/data/time-tracking'
import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { getLocale, translate } from '@/i18n'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { hasHandIns } from '../collab'
import { getRecords } from '../records'

/** Also those of projects that are no longer shared. */
async function fetchApprovedWeeks(): Promise<ProjectTimesheet[]> {
  if (getCurrentUid() === null) return []
  try {
    return await (await loadTimeCosts()).getTimeCostsForOwner()
  } catch (error) {
    // Most people without a crew have no weeks: nothing is missing in their backups.
    if (hasHandIns() || getRecords(sharedProjects).some(({ role }) => role === 'owner')) throw error
    return []
  }
}

/**
 * The approved weeks of the crew as tables, by their names in a backup: they live on the server alone. Rejects without a
 * network.
 */
export async function readApprovedTables(): Promise<Record<string, string>> {
  const tables: Record<string, string> = {}
  for (const week of await fetchApprovedWeeks()) {
    const { project_name: project, week_start: monday, summary, entries } = week
    const name = [project, summary.crewName, monday].filter(Boolean).join(', ')
    const days = entries.map((day) => ({ ...day, pauseMinutes: day.breakMinutes }) as unknown as TimeEntry)
    // Somebody may keep two timesheets of one week.
    const table = buildTimesheetCsv(days, { id: week.timesheet_id, name }, translate, getLocale())
    // By the first sign spreadsheet programs know how umlauts are written.
    tables[`timesheets/${toSafeFileName(name)} (${week.id.slice(0, 8)}).csv`] = `\uFEFF${table}`
  }
  return tables
}
