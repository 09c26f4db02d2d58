import { groupBy } from '@common/groupBy'
import { quoteIdOf } from '@/data/quotes'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { OrderConfirmation, OrderLine } from '@/data/records/orderConfirmations'

const isFinished = ({ status }: OrderConfirmation): boolean =>
  status === 'sent' || status === 'acknowledged' || status === 'expired'

/** A confirmed line is the one of the quote with what it says now. Lines that joined later are known by no quote. */
function lineOf(line: OrderLine, index: number, known: QuoteLineItem | undefined): QuoteLineItem {
  const { id, description, quantity, unit, unitPrice, taxRate, lineDiscountType, lineDiscountValue } = line
  return {
    ...known,
    id,
    description,
    quantity,
    unit,
    unitPrice,
    taxRate,
    ord: index + 1,
    kind: 'regular',
    lineDiscount: lineDiscountValue
      ? { type: lineDiscountType === 'absolute' ? 'absolute' : 'percent', value: lineDiscountValue }
      : null,
  }
}

/** The quote with what was confirmed of it. */
function withConfirmation(quote: Quote, order: OrderConfirmation): Quote {
  const known = new Map(quote.lineItems?.map((line) => [line.id, line]))
  const { lineItems = [], globalDiscount = null, taxTreatment, customerReference } = order
  const { leistungsdatumStart = null, leistungsdatumEnd = null } = order
  return {
    ...quote,
    globalDiscount,
    leistungsdatumStart,
    leistungsdatumEnd,
    ...(taxTreatment && { taxTreatment }),
    ...(customerReference && { poNumber: customerReference }),
    lineItems: lineItems.map((line, index) => lineOf(line, index, known.get(line.id))),
  }
}

/** What customers have ordered: the order confirmation that was finished last takes the place of its quote. */
export function ordersOf(
  quotes: readonly Quote[],
  confirmations: readonly OrderConfirmation[],
): readonly Quote[] {
  const byQuote = groupBy(confirmations.filter(isFinished), quoteIdOf)
  if (!byQuote.size) return quotes
  const madeAt = ({ createdAt = '', issueDate = '' }: OrderConfirmation) => createdAt || issueDate
  return quotes.map((quote) => {
    const [last] = (byQuote.get(quote.id) ?? []).toSorted((one, other) =>
      madeAt(other).localeCompare(madeAt(one)),
    )
    return last ? withConfirmation(quote, last) : quote
  })
}
