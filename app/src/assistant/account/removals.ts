import type { SupabaseClient } from '@supabase/supabase-js'
import { createVault } from '@/data/encryption'

/** What was taken away that has no trash. The server keeps it for some months: a window lives for minutes. */
export function createRemovals(client: SupabaseClient, uid: string) {
  const vault = createVault(uid)
  const rows = () => client.from('assistant_removals')
  return {
    async keep(kind: string, id: string, value: object): Promise<void> {
      // Where the person has a password, all that can still be taken away here is readable on the server anyway.
      const data = vault.getForm() ? (await vault.seal(value)).text : value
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
