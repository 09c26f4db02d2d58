import { getLoaded, isAccountHere, loadRecords, whenCaughtUp } from '@/core/records'
import { getCurrentUid, subscribeToAuth } from '@/data/auth'
import { invoices } from '@/data/records/invoices'
import { wheneverOnline } from '@/data/sync/listeners/wheneverOnline'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { followPaidNews } from './followPaidNews'

const settingKey = 'invoices_looked_through'
const fourHours = 4 * 60 * 60 * 1000

const quietly = (work: () => Promise<void>) => () =>
  void work().catch((error: unknown) =>
    // The next start, or the next connection, tries again.
    reportWarn({ message: 'Invoices could not be finished', error, source: 'startInvoices' }),
  )

/** Numbers the invoices that wait for it on this device. */
const numberThem = quietly(async () => {
  const { invoiceQueueService } = await import('@/data/invoices/services/invoiceQueue')
  if (!(await invoiceQueueService.listEntries()).length) return
  const { issueWaiting } = await import('@/core/invoices')
  await issueWaiting()
})

/** Notices what is late, and what other devices have left unfinished. All invoices are read for it, so it is seldom. */
const lookThrough = quietly(async () => {
  await whenCaughtUp()
  if (document.hidden || !isAccountHere() || Date.now() - getSetting(settingKey, 0) < fourHours) return
  await loadRecords(invoices)
  if (!getLoaded(invoices).length) return
  setSetting(settingKey, Date.now())
  const { countEurosAnew, finishInvoices, sweepOverdue } = await import('@/core/invoices')
  await sweepOverdue()
  await countEurosAnew()
  await finishInvoices()
})

let isWatched = false
/** Looks after closed invoices, which only data from other devices can change. */
const watch = quietly(async () => {
  if (isWatched || !getCurrentUid()) return
  isWatched = true
  const { watchInvoices } = await import('./watchInvoices')
  watchInvoices()
})

export default function startInvoices(): void {
  subscribeToAuth(watch)
  document.addEventListener('visibilitychange', lookThrough)
  wheneverOnline(numberThem)
  wheneverOnline(lookThrough)
  followPaidNews()
  lookThrough()
  watch()
}
