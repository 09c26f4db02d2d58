import type { BackendClient } from '@/data/backendClient'

const column = 'email_notifications_enabled'

/** Whether somebody also gets by mail what the bell tells them. The server asks before it writes such a mail. */
export async function wantsNewsByMail(client: BackendClient, uid: string): Promise<boolean> {
  const rows = client.from('user_preferences').select(column).eq('id', uid)
  return (await rows.maybeSingle().throwOnError()).data?.[column] !== false
}

export async function setNewsByMail(client: BackendClient, uid: string, isOn: boolean): Promise<void> {
  await client
    .from('user_preferences')
    .upsert({ id: uid, [column]: isOn })
    .throwOnError()
}
