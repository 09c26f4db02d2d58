import { getRecords, inOneStep, updateRecord } from '@/core/records'
import { type HandedInWeek, type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'

function weekOfRow(row: ProjectTimesheet): HandedInWeek {
  const { id, version, week_start: weekStart, status, entries: days, original_entries } = row
  return {
    id: `${id}@${version}`,
    submissionId: id,
    version,
    weekStart,
    status,
    days,
    reason: (status === 'rejected' ? row.rejection_reason : row.adjustment_note) ?? undefined,
    ...(original_entries && {
      before: Object.fromEntries(original_entries.map(({ date, earnings }) => [date, earnings])),
    }),
  }
}

/** Weeks from before timesheets were told apart belong to the first one of the project. */
function isOf(row: ProjectTimesheet, sheet: TimesheetProject): boolean {
  if (row.project_id !== sheet.linkedProjectId) return false
  if (row.timesheet_id) return row.timesheet_id === sheet.id
  const ofProject = getRecords(timesheetProjects).filter(
    ({ linkedProjectId, deleted }) => linkedProjectId === row.project_id && !deleted,
  )
  const [first] = ofProject.toSorted((a, b) => (a.created_at ?? '').localeCompare(b.created_at ?? ''))
  return first?.id === sheet.id
}

/** Keeps beside the timesheets what the server says of their weeks. */
export function keepWeeks(rows: readonly ProjectTimesheet[], isGone = (_: HandedInWeek) => false): void {
  const keep = (sheet: TimesheetProject) => {
    const { handedInWeeks: known = [] } = sheet
    const news = rows.filter((row) => isOf(row, sheet)).map(weekOfRow)
    const isReplaced = ({ weekStart }: HandedInWeek) => news.some((week) => week.weekStart === weekStart)
    const rest = known.filter((week) => !isReplaced(week) && !isGone(week))
    if (!news.length && rest.length === known.length) return
    // No edit of the timesheet: each device hears of it by itself.
    const step = { isAutomatic: true, keepEditTime: true }
    updateRecord(timesheetProjects, sheet.id, { handedInWeeks: [...rest, ...news] }, step)
  }
  inOneStep(() => getRecords(timesheetProjects).forEach(keep), { isAutomatic: true })
}

/** Asks the server how far the weeks are that this person handed in. */
export async function fetchOwnWeeks(): Promise<void> {
  const known = new Map<string, number>()
  for (const { handedInWeeks = [] } of getRecords(timesheetProjects)) {
    for (const { submissionId, version } of handedInWeeks) known.set(submissionId, version)
  }
  const { ids, changed } = await (await loadTimeCosts()).getOwnWeeks(known)
  // Nobody answers any more to weeks of a project that is gone. What was agreed on keeps its price.
  keepWeeks(changed, ({ submissionId, status }) => status !== 'approved' && !ids.includes(submissionId))
}
