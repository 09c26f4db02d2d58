/*
 * Sends both kinds of news about one invoice and expects each to vanish when the status turns:
 * first from sent to paid, then back.
 */
import { expect, it, vi } from 'vitest'
import { addRecord, loadRecords, updateRecord } from '@/core/records'
import { notificationCenterService } from '@/data/notifications'
import { notifyInvoicePaid, notifyPaymentShared } from '@/data/notifications/factories'
import { invoices } from '@/data/records/invoices'
import { followPaidNews } from './followPaidNews'

it('takes back the news that an invoice is paid, or open again, once that no longer holds', async () => {
  await loadRecords(invoices)
  const { id: invoiceId } = addRecord(invoices, { status: 'sent', total: 1000, invoiceNumber: 'RE-1' })
  followPaidNews()
  const news = async () => (await notificationCenterService.getAllNotifications()).map(({ type }) => type)

  await notifyPaymentShared({ invoiceId, invoiceNumber: 'RE-1', otherNumber: 'RE-2' })
  expect(await news()).toEqual(['payment_shared'])
  updateRecord(invoices, invoiceId, { status: 'paid' })
  // `updateRecord` does not wait for the news to be deleted, so the check repeats until the list
  // is empty.
  await vi.waitFor(async () => expect(await news()).toEqual([]))

  // The invoice is still paid from the first half, which makes the next update a change from paid
  // to open.
  await notifyInvoicePaid({ invoiceId, invoiceNumber: 'RE-1' })
  updateRecord(invoices, invoiceId, { status: 'sent' })
  await vi.waitFor(async () => expect(await news()).toEqual([]))
})
