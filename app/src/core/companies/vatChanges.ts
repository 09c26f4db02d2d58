import { readVatChanges, type VatChange, type VatStatus } from '@/data/companies'
import { isIssued } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { toIsoDay } from '@/shared/utils/dates'
import { getLoaded, loadRecords } from '../records'
import { getCompanies, isInBooksOf } from './companyList'

/**
 * How a business has changed between VAT and none, once somebody says that it is the other way round. Where its invoices
 * show that it was as they had said, the new way begins with this year. Else they correct a slip.
 */
export async function vatChangesAfter(status: VatStatus): Promise<readonly VatChange[]> {
  await loadRecords(invoices)
  const { isSmallBusiness = false, vatChanges = [] } = status
  const last = vatChanges.at(-1)?.day ?? ''
  const isProof = (invoice: Invoice) => {
    const { taxTreatment, taxAmount = 0, invoiceDate = '', deleted, isStorno, isCreditNote } = invoice
    const stands =
      isIssued(invoice) && invoice.status !== 'cancelled' && !deleted && !isStorno && !isCreditNote
    const isSo = isSmallBusiness ? taxTreatment === 'kleinunternehmer' : taxAmount > 0
    return stands && invoiceDate >= last && isSo
  }
  const first = `${toIsoDay().slice(0, 4)}-01-01`
  const isOwn = isInBooksOf({ companyId: getCompanies().activeCompanyId })
  return last < first && getLoaded(invoices).some((invoice) => isOwn(invoice) && isProof(invoice))
    ? [...vatChanges, { day: first, wasSmallBusiness: isSmallBusiness }]
    : readVatChanges(status).earlier
}
