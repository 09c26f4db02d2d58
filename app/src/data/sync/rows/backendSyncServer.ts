import type { SupabaseClient } from '@supabase/supabase-js'
import { patience } from '@/data/backendClient/patience'
import type { OpAnswer, RowDigest, RowHash, SyncRow, SyncServer, VersionRow } from '../syncServer'

interface Answer {
  error: { message: string; code?: string } | null
  status: number
}

const tooLarge = 413

/**
 * Errors that the client throws by itself lack the status, which tells whether trying again can help. Without a code
 * it was not the server that refused, but something on the way there, such as the login page of a hotel. Only what is
 * too large for a proxy will never pass: tried for ever, it would hold up all other records.
 */
async function answerTo<Found extends Answer>(request: PromiseLike<Found>): Promise<Found> {
  const found = await request
  const { error, status } = found
  const isRefusal = !!error?.code || status === tooLarge
  if (error) throw Object.assign(new Error(error.message), { status: isRefusal ? status : null })
  return found
}

/** Type of the rows that hold saved versions of projects, which travel apart from all others. */
const versionType = 'projectVersions'
/** How many versions travel at once: each holds a whole gear list. */
const versionsAtOnce = 10

const inGroups = <T>(list: readonly T[]): T[][] =>
  Array.from({ length: Math.ceil(list.length / versionsAtOnce) }, (_, index) =>
    list.slice(index * versionsAtOnce, (index + 1) * versionsAtOnce),
  )

/**
 * Speaks to the procedure and the table of the backend, for one person's records, or for those that the members of one
 * project share.
 */
export function createBackendSyncServer(
  client: Pick<SupabaseClient, 'rpc' | 'from'>,
  uid: string,
  projectId?: string,
): SyncServer {
  const rowsAfter = (after: number, columns: string, options?: { count: 'exact'; head: true }) =>
    client
      .from('sync_entities')
      .select(columns, options)
      .eq('uid', uid)
      .neq('type', versionType)
      .match(projectId ? { project_id: projectId } : {})
      .gt('rev', after)
  const select = (columns: string, after: number, limit: number) =>
    answerTo(rowsAfter(after, columns).order('rev').limit(limit).abortSignal(patience()))

  async function keep(versions: readonly VersionRow[]): Promise<void> {
    const rows = versions.map((data) => ({
      uid,
      type: versionType,
      entity_id: data.id,
      project_id: data.projectId,
      data,
    }))
    try {
      await answerTo(
        client
          .from('sync_entities')
          .upsert(rows, { onConflict: 'uid,type,entity_id', ignoreDuplicates: true })
          .abortSignal(patience(JSON.stringify(rows).length)),
      )
    } catch (error) {
      // Each may pass by itself, and their project would stay here for want of them.
      if (rows.length < 2 || (error as { status?: unknown }).status !== tooLarge) throw error
      const half = Math.ceil(versions.length / 2)
      await keep(versions.slice(0, half))
      await keep(versions.slice(half))
    }
  }

  return {
    async readTime() {
      const { data } = await answerTo(client.rpc('server_time').abortSignal(patience()))
      return Date.parse(data)
    },
    async applyBatch(batch_id, device_id, ops) {
      // Only what travels alone can be so large that it needs longer than all others.
      const characters = ops.length === 1 ? JSON.stringify(ops).length : 0
      const { data } = await answerTo(
        client
          .rpc('apply_sync_batch', { batch_id, device_id, ops, owner: uid })
          .abortSignal(patience(characters)),
      )
      return data as OpAnswer[]
    },
    async fetchRows(after, limit) {
      const columns =
        'type, entity_id, data, hash, deleted, rev, updated_at, edited_at, schema_version, updated_by_device_id'
      return (await select(columns, after, limit)).data as unknown as SyncRow[]
    },
    async countRows(after) {
      const { count } = await answerTo(
        rowsAfter(after, 'rev', { count: 'exact', head: true }).abortSignal(patience()),
      )
      return count ?? 0
    },
    async fetchDigests(until) {
      const { data } = await answerTo(
        client.rpc('digest_sync_rows', { until, owner: uid }).abortSignal(patience()),
      )
      return data as RowDigest[]
    },
    async keepVersions(versions) {
      for (const group of inGroups(versions)) await keep(group)
    },
    async fetchVersions(ids) {
      const versions: VersionRow[] = []
      for (const group of inGroups(ids)) {
        const { data } = await answerTo(
          client
            .from('sync_entities')
            .select('data')
            .eq('uid', uid)
            .eq('type', versionType)
            .in('entity_id', group)
            .abortSignal(patience()),
        )
        versions.push(...(data as { data: VersionRow }[]).map((row) => row.data))
      }
      return versions
    },
    fetchHashes: async (after, limit) =>
      (await select('type, entity_id, rev, hash, deleted', after, limit)).data as unknown as RowHash[],
  }
}
