import { dayNumber } from '@common/wallTime'
import { queryClient } from '@/core/query'
import { getCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { notifyTimesheetReviewed, notifyTimesheetSubmitted } from '@/data/notifications/factories'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { getSetting, setSetting } from '@/shared/services/settings'
import { weekNumber } from '@/shared/utils/calendarDays'
import { generateId } from '@/shared/utils/generateId'

const seenKey = 'timeCostsSeen'

/** Tells of weeks that were handed in to this person, or reviewed, also of those that they missed. */
export async function followReviews(uid: string): Promise<() => void> {
  const client = await loadBackendClient()
  if (!client) return () => {}
  const key = `${seenKey}.${uid}`
  const look = async () => {
    const { data } = await client
      .from('project_time_costs')
      .select(
        'project_id, project_name, crew_uid, owner_uid, week_start, status, rejection_reason, summary, updated_at',
      )
      .gt('updated_at', getSetting(key, '2000-01-01'))
      .order('updated_at')
      .limit(50)
    for (const row of (data ?? []) as unknown as ProjectTimesheet[]) {
      const project = { projectId: row.project_id, projectName: row.project_name }
      const week = `W${weekNumber(dayNumber(row.week_start))}`
      if (row.owner_uid === uid && row.status === 'submitted')
        void notifyTimesheetSubmitted({
          ...project,
          submitterName: row.summary.crewName,
          weekLabel: week,
          totalHours: row.summary.netHours ?? 0,
        })
      if (row.crew_uid === uid && row.status !== 'submitted')
        void notifyTimesheetReviewed({
          ...project,
          status: row.status,
          rejectionReason: row.rejection_reason ?? undefined,
          weekStart: row.week_start,
        })
      setSetting(key, row.updated_at)
      queryClient.invalidateQueries(['time-costs', 'project', row.project_id])
    }
    if (data?.length) queryClient.invalidateQueries(['time-costs', 'own', uid])
  }
  // A channel that opens before the socket knows the session hears nothing.
  await client.realtime.setAuth()
  const channel = client
    .channel(`time-costs:${uid}:${generateId()}`)
    .on('postgres_changes', { event: '*', schema: 'public', table: 'project_time_costs' }, () => void look())
    .subscribe((status) => {
      if (status === 'SUBSCRIBED' && getCurrentUid() === uid) void look()
    })
  return () => void client.removeChannel(channel)
}
