import type { SupabaseClient } from '@supabase/supabase-js'
import { generateId } from '../../../shared/utils/generateId'

/**
 * Calls back when other devices have written, and whenever something may have been missed. One channel serves all
 * kinds of records: what is new is fetched by its number, so a lost or partial message does no harm.
 */
export function watchRows(
  client: Pick<SupabaseClient, 'channel' | 'removeChannel'>,
  { uid, deviceId }: { uid: string; deviceId: string },
  /** `mayBeAnother`: the connection is a new one, and the server may have been put back to an older copy meanwhile. */
  onNews: (mayBeAnother?: boolean) => void,
  /** Called when the person has set a password for encryption, changed it or given it up. */
  onKeysChanged: () => void = () => {},
  /** Called when the consent to sync may have been withdrawn: with nothing to fetch, the server would refuse nothing. */
  onConsentChanged: () => void = () => {},
): () => void {
  let isOver = false
  const channel = client
    .channel(`sync:${uid}:${generateId()}`) // An older one of the same name may still be closing.
    .on(
      'postgres_changes',
      { event: '*', schema: 'public', table: 'sync_entities', filter: `uid=eq.${uid}` },
      ({ new: row }) => {
        if ((row as { updated_by_device_id?: string }).updated_by_device_id !== deviceId) onNews()
      },
    )
    .on(
      'postgres_changes',
      { event: '*', schema: 'public', table: 'encryption_keys', filter: `user_id=eq.${uid}` },
      onKeysChanged,
    )
    .on(
      'postgres_changes',
      { event: '*', schema: 'public', table: 'user_consents', filter: `uid=eq.${uid}` },
      onConsentChanged,
    )
    .subscribe((status) => {
      if (isOver) return
      if (status === 'SUBSCRIBED') onNews(true)
      // The server closes it with the session: whoever hears nothing more has to ask to learn of it.
      if (status === 'SUBSCRIBED' || status === 'CLOSED') onConsentChanged()
    })
  return () => {
    isOver = true
    void client.removeChannel(channel)
  }
}
