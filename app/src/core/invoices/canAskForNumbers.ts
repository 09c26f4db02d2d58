import { getCurrentUid, getOwnerUid, subscribeToOwner } from '@/data/auth'
import { subscribeToSyncStatus } from '@/data/sync'
import { isDownloaded } from '../records'

const longestWaitMs = 15_000

/**
 * Whether the server can give numbers now. They count in the account of whoever owns the records, and what they begin with
 * may still be on its way to this device.
 */
export const canAskForNumbers = (): boolean => !!getOwnerUid() && isDownloaded() && navigator.onLine

/** Settles with the next news of the account, of sync or of the network, or after so many milliseconds. */
const nextNews = (longestMs: number) =>
  new Promise<void>((resolve) => {
    const timer = setTimeout(end, longestMs)
    const stops = [subscribeToOwner(end), subscribeToSyncStatus(end)]
    function end() {
      clearTimeout(timer)
      for (const stop of stops) stop()
      resolve()
    }
  })

/** Answers the same, only not too early: somebody may press a button while the first exchange after a sign-in goes on. */
export async function waitForNumbers(): Promise<boolean> {
  const end = Date.now() + longestWaitMs
  while (!canAskForNumbers() && getCurrentUid() && navigator.onLine && Date.now() < end)
    await nextNews(end - Date.now())
  return canAskForNumbers()
}
