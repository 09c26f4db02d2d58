import { getCurrentUid, getOwnerUid } from '@/data/auth'
import { pause } from '@/shared/utils/pause'
import { isDownloaded } from '../records'

const lookMs = 100
const longestWaitMs = 15_000

/**
 * Whether the server can give numbers now. They count in the account of whoever owns the records, and what they begin with
 * may still be on its way to this device.
 */
export const canAskForNumbers = (): boolean => !!getOwnerUid() && isDownloaded() && navigator.onLine

/** Answers the same, only not too early: somebody may press a button while the first exchange after a sign-in goes on. */
export async function waitForNumbers(): Promise<boolean> {
  const end = Date.now() + longestWaitMs
  while (!canAskForNumbers() && getCurrentUid() && navigator.onLine && Date.now() < end) await pause(lookMs)
  return canAskForNumbers()
}
