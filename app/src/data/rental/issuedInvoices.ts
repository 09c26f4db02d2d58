import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isFreeToGo, keptYears } from '@/data/retention'
import { isEqual } from '@/shared/utils/difference'
import { billOf } from './bill'

/** All that a sub-rental was billed with. What an older version copied along from another one belongs to that. */
export const issuedInvoicesOf = ({ id, issuedInvoices = [] }: RentalTransaction): Invoice[] =>
  issuedInvoices.filter(({ linkedSubrentalId }) => linkedSubrentalId === id)

/** The invoice that holds, as it was issued. Older sub-rentals have kept its number alone. */
export const issuedInvoiceOf = (rental: RentalTransaction): Invoice | undefined =>
  issuedInvoicesOf(rental).find(
    ({ invoiceNumber }) => !!invoiceNumber && invoiceNumber === rental.invoice_number,
  )

/** The law wants an invoice kept for years, and its sub-rental with it. */
export const isKeptByLaw = (rental: RentalTransaction): boolean => {
  const { invoice_number, invoiced_at, end_date, created_at } = rental
  const isInvoiced = !!invoice_number?.trim() || issuedInvoicesOf(rental).length > 0
  return isInvoiced && !isFreeToGo(invoiced_at || end_date || created_at, keptYears.invoice)
}

const soldIn = ({ description = '', quantity, unitPrice, taxRate, lineNet }: InvoiceLineItem) => [
  description.split('\n')[0],
  quantity,
  unitPrice,
  taxRate,
  lineNet,
]

/** What a customer pays for, and who that is. Words that the application adds may differ in a newer version. */
const billedIn = ({ customerSnapshot = {}, lineItems = [], ...invoice }: Invoice) => [
  customerSnapshot.name,
  customerSnapshot.street,
  customerSnapshot.postalCode,
  customerSnapshot.city,
  invoice.leistungsdatumStart,
  invoice.leistungsdatumEnd,
  invoice.taxTreatment,
  invoice.currency,
  lineItems.map(soldIn),
]

export interface ChangedBill {
  number: string
  /** What the issued invoice asks for, and what the sub-rental comes to by now. */
  before: number
  now: number
  /** The issued one can be printed again. */
  isKept: boolean
}

/** Whether a sub-rental says something else than its invoice. `current` is that invoice as it would be written now. */
export function changedSinceInvoice(rental: RentalTransaction, current: Invoice): ChangedBill | null {
  const number = rental.invoice_number?.trim()
  if (!number) return null
  const { total: now } = billOf(rental)
  const issued = issuedInvoiceOf(rental)
  if (issued) {
    const isSame = isEqual(billedIn(issued), billedIn(current))
    return isSame ? null : { number, before: issued.total ?? 0, now, isKept: true }
  }
  const { final_total: before = now } = rental
  return before === now ? null : { number, before, now, isKept: false }
}
