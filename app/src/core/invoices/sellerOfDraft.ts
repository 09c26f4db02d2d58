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

/** What changes in a draft with the company that writes it: only one of the two may charge VAT. */
export function fieldsOfSeller(invoice: Invoice, companyId: string): Partial<Invoice> {
  const seller = getIssuer({ ...invoice, companyId })
  const isTaxedAlike = seller.isSmallBusiness === getIssuer(invoice).isSmallBusiness
  const terms = isTaxedAlike ? {} : { taxTreatment: usualTreatment(invoice, seller) }
  return { companyId, ...withRates(invoice, terms, seller) }
}
