import { consentMirror, getCurrentUid, startAuth, subscribeToAuth } from '@/data/auth'
import { showFailure } from '@/data/sync/listeners/initialLoads'
import { reportError } from '@/shared/services/logger'

const retryMs = 30_000

/** Syncs for as long as somebody with an account is signed in. For all others nothing of it is loaded. */
export default async function startCloudSync(): Promise<void> {
  await startAuth()
  let ended: Promise<unknown> = Promise.resolve()
  let uid: string | null = null
  let stop: (() => Promise<void>) | null = null

  const follow = () => {
    const next = getCurrentUid()
    if (next === uid) return
    uid = next
    // One after the other: the queues of this device serve one account at a time.
    ended = ended
      .then(async () => {
        await stop?.()
        stop = null
        if (!next) return consentMirror.clear()
        const { syncAccount } = await import('../syncAccount')
        if (next === uid) stop = await syncAccount(next)
      })
      .catch((error: unknown) => {
        reportError({ message: 'Sync could not follow the account', error, source: 'startCloudSync' })
        // Whoever loses the network right after their first visit lacks the files for it, or doesn't know the server yet.
        if (uid === next) uid = null
        if (next) showFailure(error)
        window.addEventListener('online', follow, { once: true })
        setTimeout(follow, retryMs) // A server that was away comes back without a word.
      })
  }
  subscribeToAuth(follow)
  follow()
}
