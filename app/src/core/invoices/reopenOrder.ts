import { quoteIdOf } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { invoices } from '@/data/records/invoices'
import { getRecord, loadRecords, updateRecord } from '../records'

/** The quote that an invoice bills; "" where it bills none. */
const billedQuoteId = (invoiceId: string): string => {
  const invoice = getRecord(invoices, invoiceId)
  return (invoice && quoteIdOf(invoice)) ?? ''
}

/** Loads what `reopenOrder` changes. */
export async function loadOrderOf(invoiceId: string): Promise<void> {
  if (billedQuoteId(invoiceId)) await loadRecords(customerQuotes)
}

/**
 * The order of an invoice that is deleted, cancelled or credited in full is still to be billed: nobody looks for it among those
 * that are.
 */
export function reopenOrder(invoiceId: string, { isAutomatic = false } = {}): void {
  const quoteId = billedQuoteId(invoiceId)
  const quote = quoteId ? getRecord(customerQuotes, quoteId) : undefined
  if (quote?.status === 'converted_to_invoice' && quote.convertedInvoiceId === invoiceId)
    updateRecord(customerQuotes, quoteId, { status: 'accepted' }, { isAutomatic })
}
