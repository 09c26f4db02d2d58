import type { Session, User } from '@supabase/supabase-js'
import { type BackendClient, createSeparateClient } from '@/data/backendClient'
import { needClient } from './authService'
import { ephemeralStorage } from './storageAdapters'
import { readStoredSession } from './storedSession'

const key = 'kelvora-waiting-link'

/**
 * Lets the session of a link wait for its password: whoever leaves before is not signed in by it. It lives as long as the
 * tab, since people reload the page, or look for a password elsewhere.
 */
export const letLinkWait = ({ refresh_token }: Session): Promise<void> =>
  ephemeralStorage.setItem(key, refresh_token)

export const forgetWaitingLink = (): Promise<void> => ephemeralStorage.removeItem(key)

/** Whoever chooses a password without the old one. */
interface Chooser {
  client: BackendClient
  user: User
  /** The session that waits for the password; null where it is that of this device. */
  waiting: Session | null
}

export async function findChooser(): Promise<Chooser | null> {
  const refresh_token = await ephemeralStorage.getItem(key)
  if (!refresh_token) {
    const session = await readStoredSession()
    return session && { client: await needClient(), user: session.user, waiting: null }
  }
  const client = await createSeparateClient()
  const { data, error } = await client.auth.refreshSession({ refresh_token })
  if (error) throw error
  const { session } = data
  if (!session) return null
  await letLinkWait(session)
  return { client, user: session.user, waiting: session }
}
