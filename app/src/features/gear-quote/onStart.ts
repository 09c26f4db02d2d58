import { whileSyncing } from '@/data/auth'

/** What was agreed with others becomes a rental, whichever page is open. */
export default function listenForGearRequests(): Promise<void> {
  return whileSyncing(async (uid) => {
    const { followGearRequests } = await import('@/core/gear-requests/followGearRequests')
    return followGearRequests(uid)
  })
}
