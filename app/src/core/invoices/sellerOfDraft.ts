import { usualTreatment, withRates } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { getIssuer } from '../companies'

/** Whether another company may write a draft: what the first one was paid for, or has to credit, stays with it. */
export const mayChangeSeller = (invoice: Invoice): boolean =>
  !invoice.isStorno &&
  !invoice.isCreditNote &&
  !invoice.isAbschlag &&
  !invoice.chainId &&
  !invoice.paymentId &&
  !invoice.lineItems?.some(({ isDeduction }) => isDeduction)

/** What changes in a draft with the company that writes it: only one of the two may charge VAT, or each that of its country. */
export function fieldsOfSeller(invoice: Invoice, companyId: string): Partial<Invoice> {
  const before = getIssuer(invoice)
  const seller = getIssuer({ ...invoice, companyId })
  const isElsewhere = seller.countryCode !== before.countryCode
  const isTaxedAlike = !isElsewhere && seller.isSmallBusiness === before.isSmallBusiness
  const terms = isTaxedAlike ? {} : { taxTreatment: usualTreatment(invoice, seller) }
  const { lineItems = [] } = invoice
  const withUsualRate = lineItems.map((line) =>
    line.taxRate === before.taxRate ? { ...line, taxRate: seller.taxRate } : line,
  )
  return {
    companyId,
    ...(isElsewhere && { lineItems: withUsualRate }),
    ...withRates(invoice, terms, seller),
  }
}
