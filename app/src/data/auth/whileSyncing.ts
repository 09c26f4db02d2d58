import { reportError } from '@/shared/services/logger'
import { startAuth } from './authState'
import { consentMirror, consentStore } from './cloudSyncConsent'
import { getOwnerUid, subscribeToOwner } from './recordOwner'

/**
 * Does something for as long as the owner of the records is signed in and lets them leave the device. `start` answers how
 * to stop.
 */
export async function whileSyncing(start: (uid: string) => Promise<() => void>): Promise<void> {
  await startAuth()
  let followed: string | null = null
  let stop: Promise<() => void> | null = null
  const follow = () => {
    const uid = consentMirror.get().status === 'granted' ? getOwnerUid() : null
    if (uid === followed) return
    followed = uid
    void stop?.then((end) => end())
    stop = uid
      ? start(uid).catch((error: unknown) => {
          reportError({ message: 'Work for an account could not begin', error, source: 'whileSyncing' })
          return () => {}
        })
      : null
  }
  subscribeToOwner(follow)
  consentStore.subscribe(follow)
  follow()
}
