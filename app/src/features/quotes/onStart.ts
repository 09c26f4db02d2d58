import { canAskForNumbers } from '@/core/invoices/canAskForNumbers'
import { getLoaded, getRecords, loadRecords, subscribeToChanges } from '@/core/records'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { ownedGear } from '@/data/records/ownedGear'
import { wheneverOnline } from '@/data/sync/listeners/wheneverOnline'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'

const settingKey = 'quotes_looked_through'
const fourHours = 4 * 60 * 60 * 1000

const quietly = (work: () => Promise<void>) => () =>
  void work().catch((error: unknown) =>
    // The next start, or the next connection, tries again.
    reportWarn({ message: 'Quotes could not be finished', error, source: 'startQuotes' }),
  )

/** Goes on with quotes that were sent on this device, and that a killed page or a missing network has kept. */
const sendThem = quietly(async () => {
  const { quoteQueueService } = await import('@/data/quotes/services/quoteQueueService')
  if (!(await quoteQueueService.list()).length) return
  const [{ finishQueuedQuotes }, { sendPorts }] = await Promise.all([
    import('@/core/quotes'),
    import('./actions/sendPorts'),
  ])
  await finishQueuedQuotes(sendPorts)
})

/** Goes on with quotes that other devices have left. All quotes are read for it, so it is seldom. */
const lookThrough = quietly(async () => {
  if (document.hidden || !canAskForNumbers() || Date.now() - getSetting(settingKey, 0) < fourHours) return
  await loadRecords(customerQuotes)
  if (!getLoaded(customerQuotes).length) return
  setSetting(settingKey, Date.now())
  const [{ finishQuotes }, { sendPorts }] = await Promise.all([
    import('@/core/quotes'),
    import('./actions/sendPorts'),
  ])
  await finishQuotes(sendPorts)
})

const notedKey = 'gear_earnings_in_own_money_noted'

const noteEarnings = (changed?: readonly Invoice[]) =>
  quietly(async () => {
    const { noteGearEarnings } = await import('@/core/quotes')
    await noteGearEarnings(changed)
    if (!changed) setSetting(notedKey, true)
  })()

/** Own gear has earned what a paid invoice says. Those from before are noted once on each device. */
function followEarnings(): void {
  if (getRecords(ownedGear).length && !getSetting(notedKey, false)) noteEarnings()
  subscribeToChanges((changes) => {
    const paid = changes.flatMap(({ key, before, after }) => {
      // What exists once may be empty before and after, as in an imported backup.
      if (key !== invoices.key) return []
      const was = before as Invoice | undefined
      const is = (after ?? before) as Invoice
      const isOther = was?.status !== is.status || !after || !!was?.deleted !== !!is.deleted
      return isOther ? is : []
    })
    if (paid.length) noteEarnings(paid)
  })
}

/** From the order on, whoever works on a project that its owner sells is paid by the owner, and rented gear is booked. */
function followOrders(): void {
  subscribeToChanges((changes, { received }) => {
    const quotes = changes.flatMap(({ key, before, after }) => {
      const was = before as Quote | undefined
      const is = after as Quote | undefined
      const isOther = was?.status !== is?.status || was?.projectId !== is?.projectId
      return key === customerQuotes.key && (is?.projectId || is?.sourceRefs?.length) && isOther ? is : []
    })
    if (!quotes.length) return
    quietly(async () => {
      const { moveSoldRentals, noteSoldProjects } = await import('@/core/quotes')
      noteSoldProjects(quotes)
      // The device that has changed the quote moves its gear, too. Here the gear may be out by now.
      if (!received) moveSoldRentals(quotes)
    })()
  })
}

export default function startQuotes(): void {
  followEarnings()
  followOrders()

  document.addEventListener('visibilitychange', lookThrough)
  wheneverOnline(sendThem)
  wheneverOnline(lookThrough)
}
