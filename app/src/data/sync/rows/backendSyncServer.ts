import type { SupabaseClient } from '@supabase/supabase-js'
import type { OpAnswer, RowHash, SyncRow, SyncServer } from '../syncServer'

const shortestWaitMs = 60_000
const slowestCharactersPerMs = 20

/** A request that hangs would hold up all that comes after it. */
const patience = (characters = 0) =>
  AbortSignal.timeout(Math.max(shortestWaitMs, Math.ceil(characters / slowestCharactersPerMs)))

/** Speaks to the procedure and the table of the backend, for the records of one person. */
export function createBackendSyncServer(
  client: Pick<SupabaseClient, 'rpc' | 'from'>,
  uid: string,
): SyncServer {
  const select = (columns: string, after: number, limit: number) =>
    client
      .from('sync_entities')
      .select(columns)
      .eq('uid', uid)
      .gt('rev', after)
      .order('rev')
      .limit(limit)
      .abortSignal(patience())
      .throwOnError()

  return {
    async applyBatch(batch_id, device_id, ops) {
      const { data } = await client
        .rpc('apply_sync_batch', { batch_id, device_id, ops, owner: uid })
        .abortSignal(patience(JSON.stringify(ops).length))
        .throwOnError()
      return data as OpAnswer[]
    },
    async fetchRows(after, limit) {
      const columns = 'type, entity_id, data, hash, deleted, rev, updated_at, schema_version'
      return (await select(columns, after, limit)).data as unknown as SyncRow[]
    },
    fetchHashes: async (after, limit) =>
      (await select('type, entity_id, rev, hash, deleted', after, limit)).data as unknown as RowHash[],
  }
}
