import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import { assertCustomerSnapshotComplete } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { getLoaded, getRecord, updateRecord } from '../records'
import { finishCancellations } from './cancelInvoice'
import { closeInvoice, isSameInvoice } from './closeInvoice'
import { payFromPayment } from './fromPayment'
import { numberQueuedInvoices, numberWaitingInvoices } from './invoiceNumbers'
import { freezeContents, freezeLayout, tryInvoicePaper } from './invoicePaper'
import { keepPaperSoon, numberPorts } from './numberPorts'

/**
 * Gives a draft its number. What can fail is tried before it is closed; from then on the next start goes on wherever this
 * one was interrupted. `shown` is the draft as somebody has confirmed it: answers false where another device has made
 * another invoice of it meanwhile. `knownTwiceId` is one that bills some of the same, as that person has read.
 */
export async function issueInvoice(shown: Invoice, knownTwiceId?: string): Promise<boolean> {
  const { id } = shown
  const draft = getRecord(invoices, id)
  if (draft?.status !== 'draft') return true
  if (!isSameInvoice(draft, shown)) return false
  // A number can't be given back: no page and no automatic way may ask for one too early.
  assertCustomerSnapshotComplete(draft.customerSnapshot)
  await tryInvoicePaper(draft)
  if (knownTwiceId) updateRecord(invoices, id, { knownTwiceId }, { isAutomatic: true })
  const isClosed = await closeInvoice(id, await freezeContents(draft), freezeLayout(draft), draft)
  if (!isClosed && getRecord(invoices, id)?.status === 'draft') return false
  await numberQueuedInvoices(numberPorts)
  return true
}

/** Asks for the numbers of all that wait. */
export const issueWaiting = () => numberWaitingInvoices(numberPorts)

/** Whether a page died between the number of an invoice and its paper. For older invoices no paper was ever kept. */
const lacksPaper = (invoice: Invoice) => {
  const { pdfFileId, paperHash, isStorno, finalizedAt } = invoice
  return !pdfFileId && !isImportedRecord(invoice) && !!finalizedAt && (!!paperHash || !!isStorno)
}

/** Finishes what was interrupted, on this device or another one. */
export async function finishInvoices(): Promise<void> {
  if (await numberPorts.openRegister()) {
    await finishCancellations(numberPorts)
    await issueWaiting()
  }
  for (const { id } of getLoaded(invoices).filter(lacksPaper)) keepPaperSoon(id)
  for (const { id } of getLoaded(invoices).filter(({ paymentId }) => paymentId)) await payFromPayment(id)
}
