import { invoicesLinkedTo } from '@/data/invoices'
import { isStanding, type RentalOnQuotes } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import type { Invoice } from '@/data/records/invoices'

interface Billing {
  /** The invoice in the books that bills a sub-rental, by itself or by a quote. */
  invoice?: Invoice | undefined
  /** The quote by which it was ordered, and from which its invoice is still to be made. */
  order?: Quote | undefined
}

export function billingOf(
  books: readonly Invoice[],
  rentalId: string,
  onQuotes: RentalOnQuotes | null,
): Billing {
  const standing = books.filter(isStanding)
  const [own] = invoicesLinkedTo(standing, 'subrental', rentalId)
  if (own) return { invoice: own }
  const invoiceOf = ({ convertedInvoiceId }: Quote) => standing.find(({ id }) => id === convertedInvoiceId)
  const orders = onQuotes?.orders ?? []
  const order = orders.find((quote) => !invoiceOf(quote))
  return order ? { order } : { invoice: orders[0] && invoiceOf(orders[0]) }
}
