import { noteMovedLoans } from '@/core/gear-requests/movedLoans'
import { whileSyncing } from '@/data/auth'

/** What was agreed with others becomes a rental, whichever page is open. */
export default function listenForGearRequests(): Promise<void> {
  noteMovedLoans()
  return whileSyncing(async (uid) => {
    const { followGearRequests } = await import('@/core/gear-requests/followGearRequests')
    return followGearRequests(uid)
  })
}
