/*
 * Turns the gear, cost and day-rate entries of a project, and lines that already have a total,
 * into line items of a quote. The three converters for projects take id, position, tax rate and
 * project reference from one shared helper, while the one for priced lines sets these itself.
 * Where a total is known, the unit price is worked out backwards from it, so quantity and price
 * have to be settled together. The caller hands in the position and the fallback tax rate; nothing
 * here counts lines.
 */
import { roundMoney } from '@common/money'
import type { BillingLine } from '@/data/invoices'
import type { PricedGear } from '@/data/projects'
import type { QuoteLineItem } from '@/data/records/customerQuotes'
import { generateId } from '@/shared/utils/generateId'
import { isNumber } from '@/shared/utils/plain'
import type { Project } from '@/types'

/** Cents would not do for a third of something. */
const priceDecimals = 6

/**
 * Skips zero, negative and missing values and ends at 1, so the result can be multiplied and
 * divided by without a check for zero.
 */
const above0 = (...values: unknown[]): number =>
  (values.find((value) => isNumber(value) && value > 0) as number | undefined) ?? 1
/**
 * Unlike above0, this accepts 0, so a price of 0 in an earlier field wins over a later one.
 */
const firstNumber = (...values: unknown[]): number => (values.find(isNumber) as number | undefined) ?? 0

/** Where a line of a quote stands, and what it begins with. */
export interface LinePlace {
  ord: number
  /** The tax rate in percent, where the source names none. */
  taxRate: number
  projectId?: string
}

/**
 * Keeps the entry's id if it is a non-empty string, or else makes a new one. A rate of 0 in the
 * entry counts as none and gives way to the one from the place.
 */
const regular = (
  { ord, taxRate, projectId }: LinePlace,
  { id, taxRate: ownRate }: { id?: unknown; taxRate?: unknown },
): Pick<QuoteLineItem, 'id' | 'ord' | 'kind' | 'taxRate' | 'sourceRef'> => ({
  id: typeof id === 'string' && id ? id : generateId(),
  ord,
  kind: 'regular',
  taxRate: isNumber(ownRate) && ownRate ? ownRate : taxRate,
  ...(projectId && { sourceRef: { kind: 'project', id: projectId } }),
})

const joined = (...texts: (string | undefined)[]): string => texts.filter(Boolean).join(' — ')

/** The own item behind each row of the gear list, also behind those for single days. */
export function ownedGearByProjectItem({
  categories = [],
  temporaryGear = [],
}: Partial<Project>): Map<string, string> {
  const owned = new Map<string, string>()
  for (const { id, providerAssignments = [] } of [...categories, ...temporaryGear].flatMap(
    ({ items }) => items,
  )) {
    // An assignment without the id of an own item is passed over, so a later one can still match.
    const own = providerAssignments.find(
      ({ type, ownedGearItemId }) =>
        ['owned', 'owned_user', 'owned_contact'].includes(type) && ownedGearItemId,
    )
    // The first row with a given id wins; a repeated id doesn't replace the item found before.
    if (own?.ownedGearItemId && !owned.has(id)) owned.set(id, own.ownedGearItemId)
  }
  return owned
}

type GearEntry = Pick<PricedGear, 'item'> & { pricing: Partial<PricedGear['pricing']> }

/**
 * The quantity is units times days, and the final price is spread over it. Two units for three
 * days at 100 give quantity 6 and a unit price of 16.666667. Without a final price above 0, the
 * price per day is taken, then the unit price, then 0.
 */
export function projectGearLineToQuoteLine(
  { item, pricing }: GearEntry,
  place: LinePlace,
  /** The own item that it rents out. */
  gear?: Pick<NonNullable<QuoteLineItem['gearRef']>, 'kind' | 'id'>,
): QuoteLineItem {
  // Missing days count as one, which leaves the quantity at the number of units. The gear
  // reference keeps both factors apart, since the product alone can't be split again.
  const days = above0(pricing.rentalDays)
  const quantity = above0(item.quantity, pricing.quantity) * days
  const { finalPrice } = pricing
  return {
    ...regular(place, item),
    description: joined(item.name, item.details),
    unit: 'Tag',
    quantity,
    unitPrice:
      isNumber(finalPrice) && finalPrice > 0
        ? roundMoney(finalPrice / quantity, priceDecimals)
        : firstNumber(pricing.pricePerDay, pricing.unitPrice),
    ...(gear && {
      gearRef: { ...gear, baseQuantity: above0(item.quantity, pricing.quantity), days, isCounted: true },
    }),
  }
}

interface CostEntry {
  id?: string
  description?: string
  name?: string
  quantity?: number
  unitPrice?: number
  price?: number
  rate?: number
  unit?: string
  taxRate?: number
}

/**
 * A missing or zero quantity becomes 1, so a flat cost keeps its price.
 */
export const projectCostLineToQuoteLine = (entry: CostEntry, place: LinePlace): QuoteLineItem => ({
  ...regular(place, entry),
  description: entry.description || entry.name || '',
  unit: entry.unit || 'Pauschal',
  quantity: above0(entry.quantity),
  unitPrice: firstNumber(entry.unitPrice, entry.price, entry.rate),
})

interface DayRateEntry {
  id?: string
  name?: string
  description?: string
  quantity?: number
  dayRate?: number
  pricePerDay?: number
  unitPrice?: number
  taxRate?: number
}

/**
 * People and days are multiplied into one quantity: 2 people for 3 days make 6, at the rate for
 * one day.
 */
export const projectDayRateLineToQuoteLine = (
  entry: DayRateEntry,
  days: number,
  place: LinePlace,
): QuoteLineItem => ({
  ...regular(place, entry),
  description: entry.name || entry.description || '',
  unit: 'Tag',
  quantity: above0(entry.quantity) * above0(days),
  unitPrice: firstNumber(entry.dayRate, entry.pricePerDay, entry.unitPrice),
})

/** A line that has its total already. */
export function pricedLineToQuoteLine(
  line: Omit<BillingLine, 'totalPrice'> & { totalPrice?: unknown },
  { ord, taxRate }: LinePlace,
): QuoteLineItem {
  // Zero or unreadable quantities become 1, but a negative one stays; the price then comes from
  // the line itself, not from the total.
  const quantity = Number(line.quantity) || 1
  // A missing total becomes NaN and so leads to the line's own unit price, whereas null turns into
  // 0 and counts as a total.
  const total = line.totalPrice === undefined ? Number.NaN : Number(line.totalPrice)
  return {
    id: line.id || String(ord),
    ord,
    kind: 'regular',
    description: joined(line.name, line.description),
    unit: 'Tag',
    quantity,
    unitPrice:
      Number.isFinite(total) && quantity > 0
        ? roundMoney(total / quantity, priceDecimals)
        : firstNumber(line.unitPrice),
    taxRate,
    ...(line.sourceRef && { sourceRef: line.sourceRef }),
    ...(line.timeEntryIds && { timeEntryIds: line.timeEntryIds }),
    ...(line.timeEntryPay && { timeEntryPay: line.timeEntryPay }),
  }
}
