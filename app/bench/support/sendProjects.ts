import type { SupabaseClient } from '@supabase/supabase-js'
import { largeState } from '../../test/sampleState'

/** Brings 200 projects of 300 rows to the server, as the devices of their owner would, and answers their ids. */
export async function sendProjects(device: SupabaseClient, uid: string): Promise<string[]> {
  const rows = (largeState().projects ?? []).map((data) => ({
    uid,
    type: 'projects',
    entity_id: data.id,
    data,
    rev: 0,
    updated_at: new Date(),
    updated_by_uid: uid,
  }))
  for (let start = 0; start < rows.length; start += 20) {
    await device
      .from('sync_entities')
      .insert(rows.slice(start, start + 20))
      .throwOnError()
  }
  return rows.map(({ entity_id }) => entity_id)
}
