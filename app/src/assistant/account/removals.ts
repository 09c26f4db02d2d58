import type { SupabaseClient } from '@supabase/supabase-js'
import { createVault } from '@/data/encryption'
import type { AnyList } from '@/data/recordKind'
import { lockedError } from './accountRows'

/**
 * What was taken away from such records that has no trash. The server keeps it for some months: a window lives for minutes.
 */
export function createRemovals(client: SupabaseClient, uid: string, { isSensitive }: AnyList) {
  const vault = createVault(uid)
  const rows = () => client.from('assistant_removals')
  return {
    async keep(kind: string, id: string, value: object): Promise<void> {
      const isLocked = !vault.getForm()
      // It can be read here until a device of the person has encrypted it anew. A copy would stay readable.
      if (isLocked && isSensitive) throw lockedError()
      const data = isLocked ? value : (await vault.seal(value)).text
      const removed_at = new Date().toISOString()
      await rows().upsert({ user_id: uid, kind, record_id: id, data, removed_at }).throwOnError()
    },
    async find(kind: string, id: string): Promise<unknown> {
      const found = rows().select('data').eq('kind', kind).eq('record_id', id).maybeSingle()
      const { data } = await found.throwOnError()
      return data && (await vault.open(data.data))?.value
    },
  }
}
