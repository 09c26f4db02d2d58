import { getRecord, loadRecords, subscribeToChanges } from '@/core/records'
import { type Invoice, invoices } from '@/data/records/invoices'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'

/** The news of another device may be there before its invoice. */
const arrivalMs = 20_000

interface Outdated {
  /** Invoices that are paid no longer. */
  opened?: readonly string[]
  /** Invoices that are paid by now. */
  paid?: readonly string[]
}

async function takeBack({ opened = [], paid = [] }: Outdated): Promise<void> {
  const [{ notificationCenterService }, { openNewsOf, paidNewsOf }] = await Promise.all([
    import('@/data/notifications'),
    import('@/data/notifications/factories'),
  ])
  for (const id of [...opened.map(paidNewsOf), ...paid.map(openNewsOf)])
    await notificationCenterService.deleteNotification(id)
}

async function takeBackIfOpen(ids: readonly string[]): Promise<void> {
  await loadRecords(invoices)
  await takeBack({ opened: ids.filter((id) => getRecord(invoices, id)?.status !== 'paid') })
}

const quietly = (work: Promise<void>) =>
  void work.catch((error: unknown) =>
    reportWarn({ message: 'The news of a payment was not taken back', error, source: 'followPaidNews' }),
  )

const isPaid = (invoice: object | undefined) => (invoice as Invoice | undefined)?.status === 'paid'

/** Nobody reads that an invoice is paid which is open again, or the other way round, whichever device changed it. */
export function followPaidNews(): void {
  subscribeToChanges((changes) => {
    // What has just arrived on this device has no news to take back.
    const edited = changes.filter(({ key, before }) => key === invoices.key && before)
    const opened = edited.filter(({ before, after }) => isPaid(before) && !isPaid(after)).map(({ id }) => id)
    const paid = edited.filter(({ before, after }) => !isPaid(before) && isPaid(after)).map(({ id }) => id)
    if (opened.length || paid.length) quietly(takeBack({ opened, paid }))
  })
  eventBus.subscribe('notifications:received', ({ notifications }) => {
    const told = notifications.flatMap(({ type, metadata }) =>
      type === 'invoice_paid' && typeof metadata.invoiceId === 'string' ? metadata.invoiceId : [],
    )
    if (told.length) setTimeout(() => quietly(takeBackIfOpen(told)), arrivalMs)
  })
}
