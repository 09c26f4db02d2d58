import type { SupabaseClient } from '@supabase/supabase-js'
import { eventBus } from '@/shared/services/eventBus'
import { generateId } from '@/shared/utils/generateId'

/** Calls back when this person joined a project, left one, or may do other things there, and when that was missed. */
export function watchMembership(
  client: Pick<SupabaseClient, 'channel' | 'removeChannel'>,
  uid: string,
  onNews: () => void,
): () => void {
  const channel = client
    .channel(`membership:${uid}:${generateId()}`)
    .on(
      'postgres_changes',
      { event: '*', schema: 'public', table: 'project_members', filter: `uid=eq.${uid}` },
      () => {
        onNews()
        // Whoever joins has accepted an invitation, maybe on another device: nothing else tells this one.
        eventBus.publish('collab:invites-changed')
      },
    )
    // The policies let people hear of their own invitations alone.
    .on('postgres_changes', { event: '*', schema: 'public', table: 'project_invites' }, () =>
      eventBus.publish('collab:invites-changed'),
    )
    .on('postgres_changes', { event: '*', schema: 'public', table: 'crew_connections' }, () =>
      eventBus.publish('collab:connections-changed'),
    )
    .on(
      'postgres_changes',
      { event: '*', schema: 'public', table: 'user_notifications', filter: `user_id=eq.${uid}` },
      // What devices have written, they know.
      ({ new: row }) => 'device_id' in row && !row.device_id && eventBus.publish('notifications:told', row),
    )
    .subscribe((status) => {
      if (status !== 'SUBSCRIBED') return
      onNews()
      eventBus.publish('collab:invites-changed')
      eventBus.publish('collab:connections-changed')
    })
  return () => void client.removeChannel(channel)
}
