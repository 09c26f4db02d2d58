import { getRecord, loadRecords, subscribeToChanges } from '@/core/records'
import { type Invoice, invoices } from '@/data/records/invoices'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'

/** The news of another device may be there before its invoice. */
const arrivalMs = 20_000

async function takeBack(ids: readonly string[]): Promise<void> {
  const [{ notificationCenterService }, { paidNewsOf }] = await Promise.all([
    import('@/data/notifications'),
    import('@/data/notifications/factories'),
  ])
  for (const id of ids) await notificationCenterService.deleteNotification(paidNewsOf(id))
}

async function takeBackIfOpen(ids: readonly string[]): Promise<void> {
  await loadRecords(invoices)
  await takeBack(ids.filter((id) => getRecord(invoices, id)?.status !== 'paid'))
}

const quietly = (work: Promise<void>) =>
  void work.catch((error: unknown) =>
    reportWarn({ message: 'The news of a payment was not taken back', error, source: 'followPaidNews' }),
  )

/** Nobody reads that an invoice is paid which is open again, whichever device has opened it. */
export function followPaidNews(): void {
  subscribeToChanges((changes) => {
    const opened = changes.flatMap(({ key, id, before, after }) => {
      const wasPaid = key === invoices.key && (before as Invoice | undefined)?.status === 'paid'
      return wasPaid && (after as Invoice | undefined)?.status !== 'paid' ? id : []
    })
    if (opened.length) quietly(takeBack(opened))
  })
  eventBus.subscribe('notifications:received', ({ notifications }) => {
    const told = notifications.flatMap(({ type, metadata }) =>
      type === 'invoice_paid' && typeof metadata.invoiceId === 'string' ? metadata.invoiceId : [],
    )
    if (told.length) setTimeout(() => quietly(takeBackIfOpen(told)), arrivalMs)
  })
}
