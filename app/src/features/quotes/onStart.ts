import { getLoaded, loadRecords } from '@/core/records'
import { getCurrentUid, subscribeToAuth } from '@/data/auth'
import { customerQuotes } from '@/data/records/customerQuotes'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'

const settingKey = 'quotes_looked_through'
const fourHours = 4 * 60 * 60 * 1000

const canAsk = () => !!getCurrentUid() && navigator.onLine

const quietly = (work: () => Promise<void>) => () =>
  void work().catch((error: unknown) =>
    // The next start, or the next connection, tries again.
    reportWarn({ message: 'Quotes could not be finished', error, source: 'startQuotes' }),
  )

/** Goes on with quotes that were sent on this device, and that a killed page or a missing network has kept. */
const sendThem = quietly(async () => {
  if (!canAsk()) return
  const { quoteQueueService } = await import('@/data/quotes/services/quoteQueueService')
  if (!(await quoteQueueService.list()).length) return
  const [{ finishQueuedQuotes }, { sendPorts }] = await Promise.all([
    import('@/core/quotes'),
    import('./actions/sendPorts'),
  ])
  await finishQueuedQuotes(sendPorts)
})

/** The same for what other devices have left. All quotes are read for it, so it is seldom. */
const lookThrough = quietly(async () => {
  if (document.hidden || !canAsk() || Date.now() - getSetting(settingKey, 0) < fourHours) return
  await loadRecords(customerQuotes)
  if (!getLoaded(customerQuotes).length) return
  setSetting(settingKey, Date.now())
  const [{ finishQuotes }, { sendPorts }] = await Promise.all([
    import('@/core/quotes'),
    import('./actions/sendPorts'),
  ])
  await finishQuotes(sendPorts)
})

export default function startQuotes(): void {
  subscribeToAuth(sendThem)
  window.addEventListener('online', sendThem)
  document.addEventListener('visibilitychange', lookThrough)
  sendThem()
  lookThrough()
}
