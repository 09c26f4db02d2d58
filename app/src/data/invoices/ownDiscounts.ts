import { roundMoney } from '@common/money'
import { discountedNets, lineNet } from '@common/sales/totals'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'

type Priced = Pick<Invoice, 'lineItems' | 'globalDiscount'>

function withNet(line: InvoiceLineItem, net: number, percent: number | null): InvoiceLineItem {
  if (lineNet(line) === net) return line
  const byPercent = { ...line, lineDiscountType: 'percent' as const, lineDiscountValue: percent }
  if (percent && !line.lineDiscountValue && lineNet(byPercent) === net) return { ...byPercent, lineNet: net }
  const full = (line.quantity ?? 0) * (line.unitPrice ?? 0)
  return {
    ...line,
    lineDiscountType: 'absolute',
    lineDiscountValue: roundMoney(Math.abs(full - net)),
    lineNet: net,
  }
}

/** Gives each line its share of the discount on the whole document, which comes to the same sum without one. */
export function withOwnDiscounts<Document extends Priced>(document: Document): Document {
  const { globalDiscount, lineItems = [] } = document
  if (!globalDiscount?.value) return document
  const nets = discountedNets(document)
  const percent = globalDiscount.type === 'percent' ? globalDiscount.value : null
  return {
    ...document,
    globalDiscount: null,
    lineItems: lineItems.map((line, index) => withNet(line, nets[index] ?? 0, percent)),
  }
}

const isAdded = ({ sourceRef, isDeduction }: InvoiceLineItem) => !isDeduction && sourceRef?.kind !== 'quote'

/**
 * Keeps the discount of a quote with what was quoted: as soon as other work joins an invoice, each line of the quote takes
 * its share. A discount that somebody gives afterwards is one on everything.
 */
export function withQuotedDiscount(before: Priced, after: Invoice): Invoice {
  const { lineItems: known = [], globalDiscount } = before
  const isQuoted =
    globalDiscount?.type === 'percent' &&
    known.some(({ sourceRef }) => sourceRef?.kind === 'quote') &&
    !known.some(isAdded)
  const { lineItems = [] } = after
  if (!isQuoted || after.globalDiscount !== globalDiscount || !lineItems.some(isAdded)) return after
  const quoted = withOwnDiscounts({ globalDiscount, lineItems: lineItems.filter((line) => !isAdded(line)) })
  const byId = new Map(quoted.lineItems?.map((line) => [line.id, line]))
  return {
    ...after,
    globalDiscount: null,
    lineItems: lineItems.map((line) => byId.get(line.id) ?? line),
  }
}
