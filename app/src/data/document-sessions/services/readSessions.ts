import type { SupabaseClient } from '@supabase/supabase-js'
import { sessionsOf } from './createSessionLock'

/** How long a session counts as open: twice what a lock lasts, as this device's clock may be off. */
const freshMs = 60_000

/** Which documents of a kind other devices than this one have open, with what they call themselves. */
export async function readSessions(
  client: Pick<SupabaseClient, 'from'>,
  kind: string,
  deviceId: string,
): Promise<ReadonlyMap<string, string>> {
  const { data, error } = await client
    .from('document_sessions')
    .select('document_id, device_label, session_id')
    .eq('kind', kind)
    .gt('seen_at', new Date(Date.now() - freshMs).toISOString())
  if (error) throw error
  // A page that was left a moment ago, or loads again, still has its session.
  const others = data.filter(({ session_id: id }) => !String(id).startsWith(sessionsOf(deviceId)))
  return new Map(others.map(({ document_id: id, device_label: label }) => [id as string, label as string]))
}
