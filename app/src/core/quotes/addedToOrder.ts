import { orderedLines, quoteIdOf } from '@/data/quotes'
import { customerQuotes, type QuoteLineItem } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import { stableId } from '@/shared/utils/stableId'
import { addInvoice, invoicesOfOrder, linesBeside, withoutFixed } from '../invoices'
import { getLoaded, getRecord, loadRecords } from '../records'
import { invoiceOfQuote } from './invoiceQuote'
import { orderedAs } from './orderedAs'

/** Whether an order was confirmed once its invoice had a number: a draft follows it. */
function isConfirmedLate(id: string, all: readonly Invoice[]): boolean {
  const own = invoicesOfOrder(id, all)
  const issuedAt = own.map(({ finalizedAt }) => finalizedAt ?? '').sort()
  return (
    !!issuedAt[0] &&
    getLoaded(orderConfirmations).some(
      (order) => quoteIdOf(order) === id && (order.numberRequestedAt ?? '') > (issuedAt[0] ?? ''),
    )
  )
}

/** What was confirmed beyond the offer after its invoice had got a number: lines that joined, and more of the others. */
export function addedToOrder(id: string, all: readonly Invoice[]): QuoteLineItem[] {
  const offer = getRecord(customerQuotes, id)
  const order = orderedAs(id)
  if (!offer || !order || order === offer || !isConfirmedLate(id, all)) return []
  const offered = new Map(orderedLines(offer).map((line) => [line.id, line.quantity ?? 0]))
  const confirmed = new Map(orderedLines(order).map((line) => [line.id, line.quantity ?? 0]))
  return linesBeside(order, all).flatMap((line) => {
    const whole = confirmed.get(line.id) ?? 0
    const more = whole - (offered.get(line.id) ?? 0)
    const quantity = Math.min(line.quantity ?? 0, more)
    if (quantity <= 0) return []
    return quantity < whole
      ? { ...line, quantity, lineDiscount: withoutFixed(line.lineDiscount) }
      : { ...line, quantity }
  })
}

/** Makes the draft of an invoice from what joined an order after its first one. Two devices that press at once make one. */
export async function billAddedToOrder(id: string): Promise<Invoice | null> {
  await Promise.all([customerQuotes, orderConfirmations, invoices].map((kind) => loadRecords(kind)))
  const order = orderedAs(id)
  const all = getLoaded(invoices)
  const lineItems = addedToOrder(id, all)
  if (!order || !lineItems.length) return null
  const invoiceId = stableId(`quote ${id} added ${invoicesOfOrder(id, all).length}`)
  const draft = invoiceOfQuote({ ...order, lineItems, globalDiscount: withoutFixed(order.globalDiscount) })
  return getRecord(invoices, invoiceId) ?? addInvoice({ ...draft, id: invoiceId })
}
