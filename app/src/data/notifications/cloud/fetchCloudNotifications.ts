import { needBackendClient } from '@/data/backendClient'
import type { AppNotification } from '@/types'
import { fromRow } from './notificationRow'

const most = 500

/** The newest of a person's notifications, from all devices. */
export async function fetchCloudNotifications(userId: string): Promise<AppNotification[]> {
  const { data } = await (await needBackendClient())
    .from('user_notifications')
    .select()
    .eq('user_id', userId)
    .order('created_at', { ascending: false })
    .limit(most)
    .throwOnError()
  return data.map(fromRow)
}
