import { loadBackendClient } from '@/data/backendClient'
import { reportWarn } from '@/shared/services/logger'
import { olderThan, type PageEnd } from '../pages'
import type { ActivityEntry } from './activityDiffs'
import { redactSensitiveFields } from './redactSensitiveFields'

/** As the server keeps it. */
export interface ActivityRow extends PageEnd {
  project_id: string | null
  actor_uid: string
  actor_name: string | null
  action: string
  target_type: string | null
  target_id: string | null
  target_label: string | null
  details: ActivityEntry['details'] | null
}

export const activitiesPerPage = 50
const longestLabel = 1000

const columns =
  'id, project_id, actor_uid, actor_name, action, target_type, target_id, target_label, details, created_at'

/** Projects that refused an entry: they are not asked again while the page lives. */
const denied = new Set<string>()

/** The edit itself never fails with it. */
export async function logActivity(projectId: string, entries: readonly ActivityEntry[]): Promise<void> {
  if (!entries.length || denied.has(projectId)) return
  try {
    const client = await loadBackendClient()
    const rows = entries.map(({ action, targetType, targetId, targetLabel, details }) => ({
      project_id: projectId,
      action,
      target_type: targetType,
      target_id: targetId,
      target_label: targetLabel.slice(0, longestLabel),
      details: details ? redactSensitiveFields(details) : null,
    }))
    await client?.from('project_activity_log').insert(rows).throwOnError()
  } catch (error) {
    const { code, message } = error as { code?: string; message?: string }
    if (code === '42501' || /row-level security/i.test(message ?? '')) denied.add(projectId)
    reportWarn({
      message: 'Failed to log activity',
      error,
      source: 'activityLogService.logActivity',
      context: { projectId },
    })
  }
}

/** The newest first; of one person where that is asked for. */
export async function getRecentActivity(
  projectId: string,
  { before, actor }: { before?: PageEnd | undefined; actor?: string | undefined } = {},
): Promise<ActivityRow[]> {
  const client = await loadBackendClient()
  if (!client) throw new TypeError('The server cannot be reached')
  let query = client.from('project_activity_log').select(columns).eq('project_id', projectId)
  if (before) query = query.or(olderThan(before))
  if (actor) query = query.eq('actor_uid', actor)
  const { data } = await query
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .limit(activitiesPerPage)
    .throwOnError()
  return data
}
