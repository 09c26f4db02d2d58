import type { BackendClient } from '@/data/backendClient'

/** Kinds of mails that repeat what the bell tells. */
export const newsMailKinds = ['comments', 'invites', 'quotes', 'days'] as const
export type NewsMailKind = (typeof newsMailKinds)[number]

/** The kinds of mails that somebody does without. The server asks before it writes one. */
export async function fetchStoppedMails(client: BackendClient): Promise<NewsMailKind[]> {
  const { data } = await client.rpc('list_my_stopped_mails').throwOnError()
  return data as NewsMailKind[]
}

export async function setNewsMails(
  client: BackendClient,
  kind: NewsMailKind,
  isWanted: boolean,
): Promise<void> {
  await client.rpc('set_my_news_mails', { mail_kind: kind, is_wanted: isWanted }).throwOnError()
}
