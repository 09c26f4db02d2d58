import { computeQuoteTotals } from '@common/sales/quotes'
import type { Quote, QuoteEvent } from '@/data/records/customerQuotes'
import { stableId } from '@/shared/utils/stableId'

/** The quote with the figures that its lines give. */
export function withQuoteTotals(quote: Quote): Quote {
  const { subtotal, taxAmount, total } = computeQuoteTotals(quote)
  return { ...quote, subtotal, taxAmount, total }
}

/** Adds what happened. The same event, from another device as well, is there once. */
export function withQuoteEvent(
  quote: Quote,
  { id, ...event }: Omit<QuoteEvent, 'id'> & { id?: string },
): Quote {
  const { events = [] } = quote
  const eventId = id ?? stableId(`${quote.id}/${event.action}/${event.at}`)
  return events.some((known) => known.id === eventId)
    ? quote
    : { ...quote, events: [...events, { id: eventId, ...event }] }
}
