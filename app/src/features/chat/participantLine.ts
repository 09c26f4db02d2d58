import type { Translate } from '@/i18n'

export interface ChatProfile {
  displayName?: string | null
  display_name?: string | null
  email?: string | null
  /** The person was asked for, and is not there. */
  _missing?: boolean
}

interface Participants {
  messages: readonly { user_id: string }[]
  memberMap: Readonly<Record<string, unknown>>
  user: (ChatProfile & { id?: string; uid?: string }) | null
  profiles: Readonly<Record<string, ChatProfile | undefined>>
  isLoading: boolean
  resolveName?: (uid: string) => string
}

const uuid = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i

/** What somebody is called in a chat. */
export function chatName(
  uid: string,
  { user, profiles, resolveName = (id) => id }: Pick<Participants, 'user' | 'profiles' | 'resolveName'>,
): string {
  if (user && (uid === user.uid || uid === user.id)) return user.displayName || user.display_name || 'Me'
  const profile = profiles[uid]
  if (profile && !profile._missing)
    return profile.displayName || profile.display_name || profile.email || 'Unknown User'
  const name = resolveName(uid)
  return name === uid && uuid.test(uid) ? `User ${uid.slice(0, 6)}` : name
}

/** Who else writes and reads here. */
export function participantLine(t: Translate, participants: Participants): string {
  const { messages, memberMap, user, isLoading } = participants
  if (isLoading) return t('chat.loading_participants', 'Loading...')
  const others = new Set([...messages.map(({ user_id }) => user_id), ...Object.keys(memberMap)])
  for (const own of [user?.id, user?.uid]) {
    if (own) others.delete(own)
  }
  if (!others.size) return t('chat.no_participants', 'No other participants yet')
  const names = [...others].map((uid) => chatName(uid, participants)).join(', ')
  return t('chat.chatting_with', 'Chatting with: {names}', { names })
}
