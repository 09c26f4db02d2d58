import { roundMoney } from '@common/money'
import type { PricedGear, ProviderPricing } from '@/data/projects'
import type { ParsedRentalQuote, QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'
import { getUserCurrency } from '@/shared/utils/currency'
import { calculateQuoteSubtotal, matchQuoteItemsToProject } from './quoteParser'

/** A line's total is what the house asks for all days, which it may count in its own way. */
function sumOf({ dailyRate, lineTotal, quantity }: QuoteItem, units: number, days: number): number | null {
  if (lineTotal !== null) return roundMoney((lineTotal / (quantity || 1)) * units)
  return dailyRate === null ? null : roundMoney(dailyRate * units * days)
}

/** What is left of each price once the discount on the whole offer is shared out. */
function shareAfterDiscount({ items, discount = 0 }: ParsedRentalQuote): number {
  const { calculatedSubtotal: sum } = calculateQuoteSubtotal(items)
  return sum > discount && items.every(({ lineTotal, dailyRate }) => lineTotal !== null || dailyRate === null)
    ? 1 - discount / sum
    : 1
}

interface QuotedGear extends PricedGear {
  /** The days for which the house asks the sum of its line. A day rate is paid by its terms. */
  offeredDays?: number
}

/**
 * Rented gear that has no day rate of its own costs what the rental house offers for the project. Francs are no euros: they
 * price nothing here.
 */
export function withQuotedPrices(
  providers: readonly ProviderPricing[],
  quote: ParsedRentalQuote | null | undefined,
): (Omit<ProviderPricing, 'lineItems'> & { lineItems: QuotedGear[] })[] {
  const isOpen = ({ assignment }: ProviderPricing, { hasPrice }: PricedGear) =>
    assignment.type === 'rental' && !hasPrice
  const open = providers.flatMap((provider) => provider.lineItems.filter((line) => isOpen(provider, line)))
  const isForeign = !!quote?.currency && quote.currency !== getUserCurrency()
  if (!quote?.items.length || !open.length || isForeign) return [...providers]
  const share = shareAfterDiscount(quote)
  const rows = open.map(({ id, item }) => ({ id, name: item.name, quantity: item.quantity || 1 }))
  const offers = new Map(
    matchQuoteItemsToProject(quote.items, rows).matches.flatMap(({ projectItem, quoteItem }) =>
      projectItem ? [[projectItem.id, quoteItem] as const] : [],
    ),
  )
  const priced = (line: PricedGear): QuotedGear => {
    const offer = offers.get(line.id)
    const { quantity, rentalDays } = line.pricing
    const asked = offer && sumOf(offer, quantity, rentalDays)
    if (!asked) return line
    const finalPrice = roundMoney(asked * share)
    const unitPrice = roundMoney(finalPrice / quantity / rentalDays, 4)
    const basePrice = roundMoney(finalPrice / rentalDays, 4)
    return {
      ...line,
      pricing: { ...line.pricing, basePrice, finalPrice, unitPrice, pricePerDay: unitPrice },
      hasPrice: true,
      ...(offer.lineTotal !== null && { offeredDays: rentalDays }),
    }
  }
  return providers.map((provider) => ({
    ...provider,
    lineItems: provider.lineItems.map((line) => (isOpen(provider, line) ? priced(line) : line)),
  }))
}
