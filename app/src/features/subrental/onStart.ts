import { getAppState } from '@/core/state'
import { subscribeToClock } from '@/shared/hooks/ui/useNow'
import { reportError } from '@/shared/services/logger'

/** Tells of gear that should be back, and clears away what older versions only marked as deleted. */
export default async function lookAfterSubrentals(): Promise<void> {
  const look = async () => {
    if (!getAppState().rentalTransactions.some(({ status, deleted }) => deleted || status === 'active'))
      return
    const { purgeSubrentals, tellOfLateRentals } = await import('./lookAfterSubrentals')
    purgeSubrentals()
    await tellOfLateRentals()
  }
  const start = () =>
    void look().catch((error: unknown) =>
      reportError({ message: 'Sub-rentals were not looked through', error, source: 'lookAfterSubrentals' }),
    )
  start()
  subscribeToClock(start)
}
