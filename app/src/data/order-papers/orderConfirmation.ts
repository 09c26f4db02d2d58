/*
 * Turns a quote into a draft order confirmation, brings the totals of a confirmation up to date
 * and sorts order papers by number. The draft has no id and no number yet; the caller adds the id.
 * Its lines keep the days of their gear, from which a delivery note later works out units. The
 * sorting by number is shared with delivery notes.
 */
import { applySelections, computeQuoteTotals, isDecided, toInvoiceLine } from '@common/sales/quotes'
import { computeTotals } from '@common/sales/totals'
import { daysOfService, gearCountOf, selectionsOf } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import type { OrderConfirmation, OrderLine } from '@/data/records/orderConfirmations'

/** An order confirmation with the figures of its lines as they are now. */
export function withOrderTotals(record: OrderConfirmation): OrderConfirmation {
  const { subtotal, taxAmount, total } = computeTotals(record)
  return { ...record, subtotal, taxAmount, total }
}

/** What the customer accepted, as a draft. Null while a choice of theirs is missing. */
export function orderConfirmationOf(quote: Quote): Omit<OrderConfirmation, 'id'> | null {
  const {
    lineItems = [],
    customerSnapshot,
    currency,
    taxTreatment = 'standard',
    globalDiscount = null,
    intraCommunityKind,
  } = quote
  const selections = selectionsOf(quote)
  if (!isDecided(lineItems, selections)) return null
  const chosen = applySelections(lineItems, selections)
  // Totals are computed from the chosen lines only, the same ones that are stored below, so the
  // sums fit the lines. Alternatives that were turned down count in neither.
  const { subtotal, taxAmount, total } = computeQuoteTotals(quote, { lineItems: chosen })
  return {
    status: 'draft',
    orderConfirmationNumber: null,
    ...(customerSnapshot && { customerSnapshot }),
    lineItems: chosen.map((line, index): OrderLine => {
      // Gear that is billed by days keeps their number: a quantity of 6 with 3 days can be read
      // back as two units.
      const { days } = gearCountOf(line, daysOfService(quote)) ?? {}
      return { ...toInvoiceLine(line, index), ...(days && { days }) }
    }),
    taxTreatment,
    ...(intraCommunityKind && { intraCommunityKind }),
    currency: currency || 'EUR',
    globalDiscount,
    subtotal,
    taxAmount,
    total,
    customerReference: quote.poNumber || null,
    leistungsdatumStart: quote.leistungsdatumStart ?? null,
    leistungsdatumEnd: quote.leistungsdatumEnd ?? null,
    linkedProjectId: quote.projectId ?? null,
    sourceRefs: [{ kind: 'quote', id: quote.id, number: quote.quoteNumber ?? null }],
    ...(quote.companyId && { companyId: quote.companyId }),
  }
}

/** Drafts first, then the newest number. */
export const sortOrderConfirmations = (records: readonly OrderConfirmation[]): OrderConfirmation[] =>
  byNumber(records, ({ orderConfirmationNumber }) => orderConfirmationNumber)

/** Sorts by number. Papers without one keep their order, above all others. */
export function byNumber<T>(records: readonly T[], numberOf: (record: T) => string | null | undefined): T[] {
  return records.toSorted((one, other) => {
    const first = numberOf(one) ?? ''
    const second = numberOf(other) ?? ''
    // Gives -1 when only the first lacks a number, which puts it on top, and 0 when both do, which
    // leaves them in order because the sort is stable.
    if (!first || !second) return Number(!!first) - Number(!!second)
    if (first === second) return 0
    // Numbers are compared as text, so "LS-2026-0010" precedes "LS-2026-0009" thanks to the
    // leading zero. Numbers of unequal length would not sort by value.
    if (first < second) return 1
    return -1
  })
}
