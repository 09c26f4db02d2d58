import type { SupabaseClient } from '@supabase/supabase-js'

/** How long a session counts as open: twice what a lock lasts, as this device's clock may be off. */
const freshMs = 60_000

/** Which documents of a kind other devices have open, with what they call themselves. */
export async function readSessions(
  client: Pick<SupabaseClient, 'from'>,
  kind: string,
): Promise<ReadonlyMap<string, string>> {
  const { data, error } = await client
    .from('document_sessions')
    .select('document_id, device_label')
    .eq('kind', kind)
    .gt('seen_at', new Date(Date.now() - freshMs).toISOString())
  if (error) throw error
  return new Map(data.map(({ document_id: id, device_label: label }) => [id as string, label as string]))
}
