import type { ExpenseSeed } from '@/data/billing'
import type { EInvoiceDocument } from '@/data/e-invoices'
import { isSameVatId } from '@/data/e-invoices/isForSomebodyElse'
import type { ShareHandles } from '@/data/share'
import { getCompanies, getIssuer } from '../companies'

/**
 * An invoice belongs to the company that it names as its buyer, whichever books are open. Businesses that somebody runs alone
 * have one VAT ID: among them the open books decide.
 */
function inBooksOfBuyer(said: ExpenseSeed): ExpenseSeed {
  const { companies, activeCompanyId } = getCompanies()
  const named = companies.filter(
    ({ archivedAt, taxIdentity }) =>
      !archivedAt && isSameVatId(taxIdentity?.ustIdNr, said.eInvoice?.buyerVatId),
  )
  const buyer = named.find(({ id }) => id === activeCompanyId) ?? named[0]
  return buyer ? { ...said, companyId: buyer.id } : said
}

/**
 * Reads a supplier's invoice that comes from outside the application, or those that are wanted of its file. The reader is
 * loaded with the first one.
 */
export const readSupplierInvoice =
  (
    sourceChannel: string,
    isWanted?: (document: EInvoiceDocument) => boolean,
  ): NonNullable<ShareHandles['readInvoice']> =>
  async (bytes, options) => {
    const { parseEInvoiceToExpense } = await import('@/data/e-invoices')
    const ownVatId = getIssuer().ustIdNr ?? undefined
    const reading = await parseEInvoiceToExpense(bytes, {
      ...options,
      ...(isWanted && { isWanted }),
      sourceChannel,
      ownVatId,
    })
    if (reading.status !== 'parsed') return reading
    const { expenseInput, others } = reading
    return {
      ...reading,
      expenseInput: inBooksOfBuyer(expenseInput),
      ...(others && { others: others.map(inBooksOfBuyer) }),
    }
  }
