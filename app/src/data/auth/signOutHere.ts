import type { Session } from '@supabase/supabase-js'
import { loadBackendConfig, openedBackendClient } from '@/data/backendClient'
import { reportWarn } from '@/shared/services/logger'
import { authSettled } from './authState'
import { clearStoredSession } from './authStorage'
import { consentMirror } from './cloudSyncConsent'
import { readStoredSession } from './storedSession'

/** Signs out on this device, at once and without a network too. Other devices stay signed in. */
export async function signOutHere(): Promise<void> {
  const session = await readStoredSession()
  await clearStoredSession()
  consentMirror.clear()
  await authSettled()
  // Finds no session any more: this only closes what the client still has open.
  const closing = openedBackendClient().then((client) => client?.auth.signOut({ scope: 'local' }))
  Promise.all([closing, session && endOnServer(session)]).catch((error: unknown) =>
    reportWarn({ message: 'The server was not told of the sign-out', error, source: 'signOutHere' }),
  )
}

/** Ends one session there, whoever is signed in here. */
export async function endOnServer({ access_token: token }: Session): Promise<void> {
  const backend = await loadBackendConfig()
  if (!backend) return
  await fetch(`${backend.backendUrl}/auth/v1/logout?scope=local`, {
    method: 'POST',
    headers: { apikey: backend.anonKey, Authorization: `Bearer ${token}` },
    keepalive: true, // The page may be about to go.
  })
}
