import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { invoices } from '@/data/records/invoices'
import { getLoaded, loadRecords } from '../records'

/** How many payments are linked to invoices of a contact; 0 where that can't be told. */
export async function countContactInvoiceBankLinks(contactId: string): Promise<number> {
  try {
    await Promise.all([loadRecords(invoices), loadRecords(bankTransactionLinks)])
  } catch {
    return 0 // Without the lists nothing can be said about links.
  }
  const own = getLoaded(invoices).filter(({ customerSnapshot }) => customerSnapshot?.contactId === contactId)
  const ids = new Set(own.map(({ id }) => id))
  return getLoaded(bankTransactionLinks).filter(
    ({ entityType, entityId }) => entityType === 'invoice' && ids.has(entityId),
  ).length
}
