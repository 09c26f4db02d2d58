import { unfinishedMark } from '@/core/order-papers/unfinishedMark'
import { wheneverOnline } from '@/data/sync/listeners/wheneverOnline'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'

const settingKey = 'order_papers_looked_through'
const fourHours = 4 * 60 * 60 * 1000

/** Papers that a killed page has left without their number get it; those of other devices are looked for seldom. */
async function finish(): Promise<void> {
  const isDue = !document.hidden && Date.now() - getSetting(settingKey, 0) > fourHours
  if (!isDue && !getSetting(unfinishedMark, false)) return
  const { finishOrderPapers } = await import('@/core/order-papers')
  setSetting(settingKey, Date.now())
  await finishOrderPapers()
}

export default function startOrderPapers(): void {
  wheneverOnline(
    () =>
      void finish().catch((error: unknown) =>
        // The next start, or the next connection, tries again.
        reportWarn({ message: 'Order papers could not be finished', error, source: 'startOrderPapers' }),
      ),
  )
}
