import { groupBy } from '@common/groupBy'
import { toInvoiceLine } from '@common/sales/quotes'
import { orderedLines, quoteIdOf, standingInvoice } from '@/data/quotes'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { Invoice } from '@/data/records/invoices'

/** The invoices that bill an order, drafts among them. */
export const invoicesOfOrder = (id: string, all: readonly Invoice[]): Invoice[] =>
  all.filter(
    (invoice) =>
      quoteIdOf(invoice) === id &&
      !invoice.isAbschlag &&
      !invoice.isStorno &&
      !invoice.isCreditNote &&
      standingInvoice(invoice, all),
  )

/** The invoice before has a fixed discount already. */
export const withoutFixed = <Discount extends { type?: string }>(discount: Discount | null | undefined) =>
  discount?.type === 'absolute' ? null : (discount ?? null)

/** The lines of an order without what its own invoices have of them: another price leaves nothing open. */
export function linesBeside(order: Quote, all: readonly Invoice[]): QuoteLineItem[] {
  const lines = orderedLines(order)
  const billed = groupBy(
    invoicesOfOrder(order.id, all).flatMap(({ lineItems = [] }) => lineItems),
    ({ id, rentedItem }) => rentedItem?.lineId ?? id,
  )
  return lines.flatMap((line) => {
    const known = billed.get(line.id)
    if (!known) return line
    const { unit } = toInvoiceLine(line)
    // One price for all of it leaves nothing open, and noted days are billed one by one.
    if (line.timeEntryIds || known.some((one) => one.unit !== unit)) return []
    const left = (line.quantity ?? 0) - known.reduce((sum, { quantity = 0 }) => sum + quantity, 0)
    return left > 0 ? { ...line, quantity: left } : []
  })
}

/**
 * An order whose first invoice is gone, as far as that has to be written again, and the invoices beside it: what joined the
 * order later has one of its own, and stays there.
 */
export function withoutAdded(
  order: Quote,
  all: readonly Invoice[],
): { order: Quote; invoices: readonly Invoice[] } {
  const ids = new Set(orderedLines(order).map(({ id }) => id))
  // A copy has lines of its own: it bills all of the order.
  const added = invoicesOfOrder(order.id, all).filter(({ lineItems = [] }) =>
    lineItems.some(({ id, rentedItem }) => ids.has(rentedItem?.lineId ?? id)),
  )
  const lineItems = added.length ? linesBeside(order, all) : []
  return lineItems.length
    ? { order: { ...order, lineItems }, invoices: all.filter((invoice) => !added.includes(invoice)) }
    : { order, invoices: all }
}
