import { groupBy } from '@common/groupBy'
import { toInvoiceLine } from '@common/sales/quotes'
import { isIssued } from '@/data/invoices'
import { orderedLines, quoteIdOf, standingInvoice } from '@/data/quotes'
import { customerQuotes, type Quote, type QuoteLineItem } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import { stableId } from '@/shared/utils/stableId'
import { addInvoice } from '../invoices'
import { getLoaded, getRecord, loadRecords } from '../records'
import { invoiceOfQuote } from './invoiceQuote'
import { orderedAs } from './orderedAs'

/** The invoices that bill an order, drafts among them. */
const invoicesOf = ({ id }: Quote, all: readonly Invoice[]): Invoice[] =>
  all.filter(
    (invoice) =>
      quoteIdOf(invoice) === id &&
      !invoice.isAbschlag &&
      !invoice.isStorno &&
      !invoice.isCreditNote &&
      standingInvoice(invoice, all),
  )

/**
 * What was confirmed of an order after its invoice had got a number: lines that joined, and more of the others. Another price
 * adds nothing. A draft follows its order, and lacks none.
 */
export function addedToOrder(order: Quote, all: readonly Invoice[]): QuoteLineItem[] {
  const own = invoicesOf(order, all)
  if (!own.length || !own.every(isIssued)) return []
  const billed = groupBy(
    own.flatMap(({ lineItems = [] }) => lineItems),
    ({ id, rentedItem }) => rentedItem?.lineId ?? id,
  )
  const lines = orderedLines(order)
  // A copy has lines of its own: it bills the order as a whole.
  if (!lines.some(({ id }) => billed.has(id))) return []
  return lines.flatMap((line) => {
    const known = billed.get(line.id)
    if (!known) return line
    const { unit } = toInvoiceLine(line)
    // One price for all of it leaves nothing open, and noted days are billed one by one.
    if (line.timeEntryIds || known.some((one) => one.unit !== unit)) return []
    const more = (line.quantity ?? 0) - known.reduce((sum, { quantity = 0 }) => sum + quantity, 0)
    return more > 0 ? { ...line, quantity: more, lineDiscount: percentOnly(line.lineDiscount) } : []
  })
}

/** The invoice before has a fixed discount already. */
const percentOnly = <Discount extends { type?: string }>(discount: Discount | null | undefined) =>
  discount?.type === 'absolute' ? null : (discount ?? null)

/** Makes the draft of an invoice from what joined an order after its first one. Two devices that press at once make one. */
export async function billAddedToOrder(id: string): Promise<Invoice | null> {
  await Promise.all([customerQuotes, orderConfirmations, invoices].map((kind) => loadRecords(kind)))
  const order = orderedAs(id)
  const all = getLoaded(invoices)
  const lineItems = order ? addedToOrder(order, all) : []
  if (!order || !lineItems.length) return null
  const invoiceId = stableId(`quote ${id} added ${invoicesOf(order, all).length}`)
  const draft = invoiceOfQuote({ ...order, lineItems, globalDiscount: percentOnly(order.globalDiscount) })
  return getRecord(invoices, invoiceId) ?? addInvoice({ ...draft, id: invoiceId })
}
