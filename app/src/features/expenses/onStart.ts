import { whileSharing } from '@/core/collab'
import { readUnratedTrips } from '@/core/expenses/unratedTripIds'
import { whenIdle } from '@/shared/utils/whenIdle'

export default function startExpenses(): void {
  // Only people who share projects hand in costs, or answer to them.
  whileSharing(async (uid) => (await import('./crew/followHandedIn')).followHandedIn(uid))
  followUnratedTrips()
}

/** Trips that were booked without a network get the per diems of their places. */
function followUnratedTrips(): void {
  const look = () => {
    if (navigator.onLine === false || !readUnratedTrips().length) return
    void import('@/core/expenses/unratedTrips').then(({ rateBookedTrips }) => rateBookedTrips())
  }
  whenIdle(look)
  window.addEventListener('online', look)
}
