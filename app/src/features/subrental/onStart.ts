import { getAppState } from '@/core/state'
import { subscribeToClock } from '@/shared/hooks/ui/useNow'
import { reportError } from '@/shared/services/logger'

/** Tells of gear that should be back, and tidies up after other devices and older versions. */
export default async function lookAfterSubrentals(): Promise<void> {
  const look = async () => {
    if (!getAppState().rentalTransactions.length) return
    const { purgeSubrentals, sendScans, settlePrices, tellOfLateRentals } = await import(
      './lookAfterSubrentals'
    )
    purgeSubrentals()
    settlePrices()
    await tellOfLateRentals()
    await sendScans()
  }
  const start = () =>
    void look().catch((error: unknown) =>
      reportError({ message: 'Sub-rentals were not looked through', error, source: 'lookAfterSubrentals' }),
    )
  start()
  subscribeToClock(start)
}
