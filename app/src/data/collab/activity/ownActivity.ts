import { needBackendClient } from '@/data/backendClient'
import type { PageEnd } from '../pages'
import type { ActivityRow } from './activityLogService'

/** What somebody did themselves. A project that they have left has no name any more. */
export interface OwnActivityRow extends ActivityRow {
  project_name: string | null
}

export interface OwnActivityFilter {
  /** None of either stands for all. */
  actions: readonly string[]
  projects: readonly string[]
  /** The first moment that counts. */
  from?: string | undefined
}

const orAll = (list: readonly string[]) => (list.length ? list : null)

/** What this person did in all shared projects, the newest first: a page that goes on below an entry. */
export async function getOwnActivity(
  uid: string,
  { actions, projects, from }: OwnActivityFilter,
  { before, limit }: { before?: PageEnd | undefined; limit: number },
): Promise<OwnActivityRow[]> {
  const client = await needBackendClient()
  const { data } = await client
    .rpc('get_user_activity_across_projects', {
      p_uid: uid,
      p_limit: limit,
      p_action_types: orAll(actions),
      p_project_ids: orAll(projects),
      p_from: from ?? null,
      p_to: before?.created_at ?? null,
      p_before: before?.id ?? null,
    })
    .throwOnError()
  return data
}

const atOnce = 500

/** All of it, for a file. */
export async function getWholeOwnActivity(uid: string, filter: OwnActivityFilter): Promise<OwnActivityRow[]> {
  const all: OwnActivityRow[] = []
  for (;;) {
    const page = await getOwnActivity(uid, filter, { before: all.at(-1), limit: atOnce })
    all.push(...page)
    if (page.length < atOnce) return all
  }
}
