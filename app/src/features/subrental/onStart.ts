import { subscribeToRecords, whenCaughtUp } from '@/core/records'
import { getAppState } from '@/core/state'
import { subscribeToClock } from '@/shared/hooks/ui/useNow'
import { eventBus } from '@/shared/services/eventBus'
import { reportError } from '@/shared/services/logger'

/** Several changes follow each other when gear comes back, or when devices meet again. */
const restMs = 1000

const attempt = (work: () => Promise<void>) =>
  void work().catch((error: unknown) =>
    reportError({ message: 'Sub-rentals were not looked through', error, source: 'lookAfterSubrentals' }),
  )

/** Tells of gear that should be back, and tidies up after other devices and older versions. */
export default async function lookAfterSubrentals(): Promise<void> {
  const look = async () => {
    // Gear may have come back since, as another device knows.
    await whenCaughtUp()
    if (!getAppState().rentalTransactions.length) return
    const {
      purgeSubrentals,
      sendScans,
      settlePrices,
      settleSetPrices,
      takeBackTwiceNews,
      tellOfLateRentals,
    } = await import('./lookAfterSubrentals')
    purgeSubrentals()
    settlePrices()
    settleSetPrices()
    await tellOfLateRentals()
    await takeBackTwiceNews()
    await sendScans()
  }
  const followChanges = async () => {
    const { settlePrices, takeBackLateNews, takeBackTwiceNews } = await import('./lookAfterSubrentals')
    settlePrices()
    await takeBackLateNews()
    await takeBackTwiceNews()
  }
  attempt(look)
  subscribeToClock(() => attempt(look))
  eventBus.subscribe('sync:side-effect-set-aside', ({ kind, payload, code, isRefused }) => {
    if (!isRefused || kind !== 'mirrored-file-upload') return
    const { path } = payload as { path: string }
    attempt(async () => (await import('./lookAfterSubrentals')).noteRefusedScan(path, code))
  })
  let timer: ReturnType<typeof setTimeout> | undefined
  subscribeToRecords(['rentalTransactions'], () => {
    clearTimeout(timer)
    timer = setTimeout(() => attempt(followChanges), restMs)
  })
}
