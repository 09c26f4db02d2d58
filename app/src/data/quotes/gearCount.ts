import { toInvoiceLine } from '@common/sales/quotes'
import { dayNumber } from '@common/wallTime'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'

/** How many days the service takes. Without any it is 0. */
export function daysOfService({
  leistungsdatumStart: start,
  leistungsdatumEnd: end,
}: Pick<Quote, 'leistungsdatumStart' | 'leistungsdatumEnd'>): number {
  const first = start || end
  const last = end || start
  return first && last ? Math.max(1, dayNumber(last) - dayNumber(first) + 1) : 0
}

/** Two cameras for three days are billed as six days. */
export interface GearCount {
  units: number
  days: number
}

/**
 * How much gear goes out for a line, and for how long. Older lines only have the product of both: there the days of the
 * service decide, and what doesn't come out even is one item.
 */
export function gearCountOf({ gearRef, quantity = 0 }: QuoteLineItem, service: number): GearCount | null {
  if (!gearRef) return null
  const { baseQuantity: units = 1, days: known = 1, isCounted } = gearRef
  if (isCounted && units * known === quantity) return { units, days: known }
  const days = service || (known > 1 ? known : quantity)
  const whole = days ? quantity / days : 0
  return Number.isInteger(whole) && whole > 0 ? { units: whole, days } : { units: 1, days: quantity }
}

/** The lines as far as they say how long the service takes. What the customer may choose says nothing. */
export const dayLinesOf = ({ lineItems = [] }: Pick<Quote, 'lineItems'>) =>
  lineItems
    .filter(({ kind = 'regular' }) => kind === 'regular')
    .map((line) => ({ ...toInvoiceLine(line), days: gearCountOf(line, 0)?.days }))
