import { getCurrentUid, startAuth, subscribeToAuth } from '@/data/auth'
import { endSync, expectSync } from '@/data/sync/listeners/initialLoads'
import { reportError } from '@/shared/services/logger'

/**
 * Whoever is signed in may have records that this device lacks, and sync itself begins long after the first screen.
 * Settles once it is known who that is.
 */
export async function followAccount(): Promise<void> {
  let uid: string | null = null
  const follow = () => {
    const next = getCurrentUid()
    if (next === uid) return
    uid = next
    if (next) expectSync(next)
    else endSync()
  }
  try {
    await startAuth()
  } catch (error) {
    reportError({ message: 'The session could not be read', error, source: 'followAccount' })
  }
  subscribeToAuth(follow)
  follow()
}
