/*
 * Keeps one sync session for the signed-in account: a change of account stops the old session
 * before the code for the next one is loaded. Auth changes and a returning network both compare
 * the account with a single connection held by the module.
 */
import { type AuthState, getAuthState, startAuth, subscribeToAuth } from '@/data/auth'
import type { SyncSession } from '@/data/sync/startSync'

let connected: { uid: string; session: Promise<SyncSession | null> } | null = null

function follow({ status, user }: AuthState) {
  const uid = status === 'signedIn' && user ? user.uid : null
  if (uid === (connected?.uid ?? null)) return
  const before = connected?.session
  connected = null
  const ended = Promise.resolve(before).then((session) => session?.stop())
  if (!uid || !user) return
  const session = ended.then(async () => (await import('../startAccountSync')).startAccountSync(user))
  const connection = { uid, session }
  connected = connection
  void session.then((started) => {
    // Compared by identity, so that a late failure of an earlier account cannot clear the
    // connection that replaced it.
    if (!started && connected === connection) connected = null // The next try may reach the server.
  })
}

/** Syncs the records of whoever is signed in. */
export default async function connectAccount(): Promise<void> {
  await startAuth()
  subscribeToAuth(follow)
  const tryAgain = () => follow(getAuthState())
  window.addEventListener('online', tryAgain)
  tryAgain()
}
