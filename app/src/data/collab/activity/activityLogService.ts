import { needBackendClient } from '@/data/backendClient'
import { reportWarn } from '@/shared/services/logger'
import { generateId } from '@/shared/utils/generateId'
import { olderThan, type PageEnd } from '../pages'
import type { ActivityEntry } from './activityEntry'
import { queueActivity } from './queueActivity'
import { redactSensitiveFields } from './redactSensitiveFields'
import { clip } from './storedValue'

/** An activity as the server keeps it. */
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

export interface ActivityFilter {
  actor?: string | undefined
  actions?: readonly string[] | undefined
  /** Moments: the first that counts, and the first that no longer does. */
  from?: string | undefined
  to?: string | undefined
}

export const activitiesPerPage = 50
/** The beginning of actions that are only traces for whoever looks for a fault. */
export const traceMark = 'debug_'
const longestLabel = 1000

const columns =
  'id, project_id, actor_uid, actor_name, action, target_type, target_id, target_label, details, created_at'

/** What the server keeps of entries. Sent twice, each is still one. */
export const toActivityRows = (projectId: string, entries: readonly ActivityEntry[]) =>
  entries.map(({ action, targetType, targetId, targetLabel, details }) => ({
    id: generateId(),
    project_id: projectId,
    action,
    target_type: targetType,
    target_id: targetId,
    target_label: targetLabel.slice(0, longestLabel),
    details: details ? clip(redactSensitiveFields(details)) : null,
  }))

/** Notes what was done here. Without a network it waits on the device; the edit itself never fails with it. */
export async function logActivity(projectId: string, entries: readonly ActivityEntry[]): Promise<void> {
  if (!entries.length) return
  try {
    await queueActivity({
      projectId,
      table: 'project_activity_log',
      rows: toActivityRows(projectId, entries),
      editedAt: Date.now(),
    })
  } catch (error) {
    const source = 'activityLogService.logActivity'
    reportWarn({ message: 'Failed to log activity', error, source, context: { projectId } })
  }
}

/** The newest first. */
export async function getRecentActivity(
  projectId: string,
  { before, actor, actions, from, to }: ActivityFilter & { before?: PageEnd | undefined } = {},
): Promise<ActivityRow[]> {
  const client = await needBackendClient()
  let query = client
    .from('project_activity_log')
    .select(columns)
    .eq('project_id', projectId)
    .not('action', 'like', `${traceMark}%`)
  if (before) query = query.or(olderThan(before))
  if (actor) query = query.eq('actor_uid', actor)
  if (actions) query = query.in('action', actions)
  if (from) query = query.gte('created_at', from)
  if (to) query = query.lt('created_at', to)
  const { data } = await query
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .limit(activitiesPerPage)
    .throwOnError()
  return data
}
