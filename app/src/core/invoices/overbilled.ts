import { roundMoney } from '@common/money'
import { discountedNets } from '@common/sales/totals'
import { isIssued } from '@/data/invoices'
import { isStanding } from '@/data/quotes'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { netOf } from '@/data/rental'

/**
 * By how much the books bill more than a sub-rental comes to, net, as it has lost days or gear since; and the last invoice
 * that does. Nothing once somebody has credited a part: they know.
 */
export function overbilledOf(
  rental: RentalTransaction,
  invoices: readonly Invoice[],
): { invoice: Invoice; amount: number } | null {
  const isOfRental = ({ sourceRef }: InvoiceLineItem) =>
    sourceRef?.kind === 'subrental' && sourceRef.id === rental.id
  const billing = invoices
    .filter(
      (invoice) =>
        isStanding(invoice) && isIssued(invoice) && !invoice.isStorno && invoice.lineItems?.some(isOfRental),
    )
    .toSorted((one, other) => (one.invoiceDate ?? '').localeCompare(other.invoiceDate ?? ''))
  const last = billing.at(-1)
  const ids = new Set(billing.map(({ id }) => id))
  if (!last || invoices.some(({ creditsInvoiceId, deleted }) => !deleted && ids.has(creditsInvoiceId ?? '')))
    return null
  const billed = billing.flatMap((invoice) => {
    const nets = discountedNets(invoice)
    return (invoice.lineItems ?? []).map((line, index) => (isOfRental(line) ? (nets[index] ?? 0) : 0))
  })
  const amount = roundMoney(billed.reduce((sum, net) => sum + net, 0) - netOf(rental))
  // Lines are rounded one by one.
  return amount > 0.05 ? { invoice: last, amount } : null
}
