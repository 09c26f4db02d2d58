import type { Session } from '@supabase/supabase-js'
import { reportWarn } from '@/shared/services/logger'
import { authStorage, endedSessionKey, sessionKey } from './authStorage'

async function read(key: string): Promise<Partial<Session> | null> {
  const text = await authStorage.getItem(key)
  if (!text) return null
  try {
    return JSON.parse(text) as Partial<Session>
  } catch (error) {
    reportWarn({ message: 'The stored session cannot be read', error, source: 'storedSession' })
    return null
  }
}

/**
 * The session as it is kept here, also with a token that has run out. The client's own `getSession` asks the server
 * for a new one first: without a network it takes half a minute to answer that nobody is signed in.
 */
export async function readStoredSession(): Promise<Session | null> {
  const session = await read(sessionKey)
  return session?.access_token && session.user ? (session as Session) : null
}

/** The person whose session the server ended. */
export const readEndedSession = async () => (await read(endedSessionKey))?.user ?? null

/** What a token says of itself; the server alone can tell whether it is true. */
export function readClaims(token: unknown): Record<string, unknown> {
  if (typeof token !== 'string') throw new Error('The token is no text')
  const payload = (token.split('.')[1] ?? '').replaceAll('-', '+').replaceAll('_', '/')
  const bytes = Uint8Array.from(atob(payload), (letter) => letter.charCodeAt(0))
  return JSON.parse(new TextDecoder().decode(bytes)) as Record<string, unknown>
}
