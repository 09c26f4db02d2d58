import { dayNumber } from '@common/wallTime'
import { getContacts } from '@/core/contacts'
import { queryClient } from '@/core/query'
import { getCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { notifyTimesheetReviewed, notifyTimesheetSubmitted } from '@/data/notifications/factories'
import { SYNC_EVENTS, syncEngine } from '@/data/sync'
import { payOfDays } from '@/data/time-tracking'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { getSetting, setSetting } from '@/shared/services/settings'
import { weekNumber } from '@/shared/utils/calendarDays'
import { generateId } from '@/shared/utils/generateId'
import { fetchOwnWeeks } from './ownWeeks'

const seenKey = 'timeCostsSeen'
const mostRows = 50

function tellOf(row: ProjectTimesheet, uid: string): void {
  const { status, version, summary, entries, original_entries, week_start: weekStart } = row
  const project = { projectId: row.project_id, projectName: row.project_name }
  if (row.owner_uid === uid && status === 'submitted') {
    void notifyTimesheetSubmitted({
      ...project,
      version,
      submitterName:
        summary.crewName || getContacts().find((one) => one.linked_user_id === row.crew_uid)?.name || '',
      submitterUid: row.crew_uid,
      weekLabel: `W${weekNumber(dayNumber(weekStart))}`,
      totalHours: summary.netHours ?? 0,
    })
  }
  if (row.crew_uid !== uid || (status !== 'approved' && status !== 'rejected')) return
  const approved = payOfDays(entries)
  const submitted = payOfDays(original_entries ?? entries)
  void notifyTimesheetReviewed({
    ...project,
    version,
    status,
    weekStart,
    rejectionReason: row.rejection_reason ?? undefined,
    ...(approved !== submitted && {
      change: { approved, submitted, currency: summary.currency, reason: row.adjustment_note ?? undefined },
    }),
  })
}

/** Tells of weeks that were handed in to this person, or reviewed, also of those that they missed. */
export async function followReviews(uid: string): Promise<() => void> {
  const client = await loadBackendClient()
  if (!client) return () => {}
  const key = `${seenKey}.${uid}`
  /** Tells news of reviews, and answers whether there are more. */
  const tellNews = async () => {
    const { data } = await client
      .from('project_time_costs')
      .select()
      .gt('updated_at', getSetting(key, '2000-01-01'))
      .order('updated_at')
      .limit(mostRows)
    const rows = (data ?? []) as ProjectTimesheet[]
    for (const row of rows) {
      tellOf(row, uid)
      setSetting(key, row.updated_at)
      queryClient.invalidateQueries(['time-costs', 'project', row.project_id])
    }
    // What the crew of all projects has cost is asked for at once.
    if (rows.length) queryClient.invalidateQueries(['time-costs', 'owner', uid])
    return rows.length === mostRows
  }
  const keepOwnWeeks = () => fetchOwnWeeks().catch(() => {}) // The next news, or the page, asks again.
  const look = async () => {
    void keepOwnWeeks()
    while (await tellNews());
  }
  // Weeks of timesheets that were not on this device before.
  const stopWaiting = syncEngine.subscribe(SYNC_EVENTS.INITIAL_LOADS_COMPLETE, () => void keepOwnWeeks())
  // A channel that opens before the socket knows the session hears nothing.
  await client.realtime.setAuth()
  const channel = client
    .channel(`time-costs:${uid}:${generateId()}`)
    .on('postgres_changes', { event: '*', schema: 'public', table: 'project_time_costs' }, () => void look())
    .subscribe((status) => {
      if (status === 'SUBSCRIBED' && getCurrentUid() === uid) void look()
    })
  return () => {
    stopWaiting()
    void client.removeChannel(channel)
  }
}
