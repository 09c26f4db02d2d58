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
export async function vatChangesAfter(vatStatus: VatStatus): Promise<readonly VatChange[]> {
  await loadRecords(invoices)
  const { isSmallBusiness = false, vatChanges = [] } = vatStatus
  const last = vatChanges.at(-1)?.day ?? ''
  const isProof = ({
    status,
    deleted,
    invoiceDate = '',
    taxTreatment = 'standard',
    taxAmount = 0,
    total = 0,
  }: Invoice) => {
    const stands = isIssued({ status }) && status !== 'cancelled' && !deleted && total > 0
    // Those from other programs don't say why they have no VAT.
    const isUntaxed = !taxAmount && ['standard', 'kleinunternehmer'].includes(taxTreatment)
    return stands && invoiceDate >= last && (isSmallBusiness ? isUntaxed : taxAmount > 0)
  }
  const first = `${toIsoDay().slice(0, 4)}-01-01`
  const isOwn = isInBooksOf({ companyId: getCompanies().activeCompanyId })
  return last < first && getLoaded(invoices).some((invoice) => isOwn(invoice) && isProof(invoice))
    ? [...vatChanges, { day: first, wasSmallBusiness: isSmallBusiness }]
    : readVatChanges(vatStatus).earlier
}
