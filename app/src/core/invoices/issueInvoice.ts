import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import { type Invoice, invoices } from '@/data/records/invoices'
import { getLoaded, getRecord } from '../records'
import { finishCancellations } from './cancelInvoice'
import { closeInvoice } from './closeInvoice'
import { numberQueuedInvoices, numberWaitingInvoices } from './invoiceNumbers'
import { freezeContents, freezeLayout, tryInvoicePaper } from './invoicePaper'
import { keepPaperSoon, numberPorts } from './numberPorts'

/**
 * Gives a draft its number. What can fail is tried before it is closed; from then on the next start goes on wherever this
 * one was interrupted. Answers the number, or null while the invoice waits for a network or an account.
 */
export async function issueInvoice(id: string): Promise<string | null> {
  const draft = getRecord(invoices, id)
  if (draft?.status !== 'draft') return draft?.invoiceNumber ?? null
  await tryInvoicePaper(draft)
  await closeInvoice(id, await freezeContents(draft), freezeLayout(draft))
  await numberQueuedInvoices(numberPorts)
  return getRecord(invoices, id)?.invoiceNumber ?? null
}

/** Asks for the numbers of all that wait. */
export const issueWaiting = () => numberWaitingInvoices(numberPorts)

/** Those whose page died between their number and their paper. Older ones never had a paper that was kept. */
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
}
