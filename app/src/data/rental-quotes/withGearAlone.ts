import { roundMoney } from '@common/money'
import { daysFromTo } from '@/data/projects'
import type { ParsedRentalQuote, QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'

export const isDiscount = ({ lineTotal }: QuoteItem): boolean => (lineTotal ?? 0) < 0

export const sumOfLines = (items: readonly QuoteItem[], days: number): number =>
  roundMoney(
    items.reduce(
      (sum, { lineTotal, dailyRate, quantity }) => sum + (lineTotal ?? (dailyRate ?? 0) * quantity * days),
      0,
    ),
  )

/** Where the lines end that add up to the first one; -1 where none do. */
function endOfCategory(items: readonly QuoteItem[], first: number, days: number): number {
  const { quantity, dailyRate, lineTotal } = items[first] as QuoteItem
  if (quantity !== 1 || dailyRate !== null || !lineTotal || lineTotal < 0) return -1
  for (let end = first + 2; end <= items.length; end++) {
    const rest = roundMoney(lineTotal - sumOfLines(items.slice(first + 1, end), days))
    if (!rest) return end
    const next = items[end]
    if (rest < 0 && !(next && isDiscount(next))) return -1
  }
  return -1
}

/**
 * Categories have the sums of their lines beside them in some quotes, and look like things. They are none only where the
 * offer itself doesn't count them. One that states no sum consists of them, and has fewer than lines.
 */
function findCategories(
  items: readonly QuoteItem[],
  stated: number | null,
  days: number,
): ReadonlySet<QuoteItem> {
  const isStated = (lines: readonly QuoteItem[]) =>
    [lines, lines.filter((line) => !isDiscount(line))].some((some) => sumOfLines(some, days) === stated)
  const categories = new Set<QuoteItem>()
  if (isStated(items)) return categories
  let isAllInThem = true
  let place = 0
  while (place < items.length) {
    const end = endOfCategory(items, place, days)
    if (end < 0) isAllInThem = false
    else categories.add(items[place] as QuoteItem)
    place = Math.max(end, place + 1)
  }
  const isCertain =
    stated === null
      ? isAllInThem && categories.size * 2 < items.length
      : isStated(items.filter((item) => !categories.has(item)))
  return isCertain ? categories : new Set()
}

const departments =
  /^(?:(?:kamera|camera|opti[ck]s?|optiken|objektive|lenses|filter|licht|beleuchtung|light(?:s|ing)?|grip|bühne|ton|audio|sound|strom|power|zubehör|accessories|abteilung|department|equipment|gear|technik|und|and|[&+/,-])\s*)+$/i

/**
 * "Camera 1,450.00" above things without a price. A package looks alike, but has a name of its own: that one is on gear lists,
 * and its price is wanted there.
 */
const isSumOfDepartment = (
  { name, quantity, dailyRate, lineTotal }: QuoteItem,
  next: QuoteItem | undefined,
): boolean =>
  quantity === 1 &&
  dailyRate === null &&
  lineTotal !== null &&
  next?.dailyRate === null &&
  next.lineTotal === null &&
  departments.test(name)

export type ReadQuote = ParsedRentalQuote & { unread: string[] }

interface ReadLines {
  tax: number
  lineOf: ReadonlyMap<QuoteItem, string>
}

/** Categories and discounts are no gear: they stand with what was not read as such. */
export function withGearAlone(quote: ReadQuote, { tax, lineOf }: ReadLines): ReadQuote {
  const { subtotal, total, rentalStartDate, rentalEndDate } = quote
  const stated = subtotal ?? (total === null ? null : roundMoney(total - tax))
  const days = daysFromTo(rentalStartDate, rentalEndDate) || 1
  const departmentSums = quote.items.filter((item, place) => isSumOfDepartment(item, quote.items[place + 1]))
  const categories = new Set([...findCategories(quote.items, stated, days), ...departmentSums])
  const others = quote.items.filter((item) => categories.has(item) || isDiscount(item))
  const items = quote.items.filter((item) => !others.includes(item))
  const discount = -sumOfLines(others.filter(isDiscount), 1)
  const isBefore = discount > 0 && subtotal === sumOfLines(items, days)
  return {
    ...quote,
    items,
    unread: [...quote.unread, ...others.map((item) => lineOf.get(item) ?? '')],
    // Without the departments no line would say what the offer costs.
    subtotal: isBefore
      ? roundMoney(subtotal - discount)
      : departmentSums.length && stated === null
        ? sumOfLines(quote.items, days)
        : subtotal,
    ...(discount > 0 && { discount }),
  }
}

/** Whether the lines cost together what the quote says; without a sum it says nothing. */
export function addsUp({ quote, tax }: { quote: ReadQuote; tax: number }): boolean {
  const { items, subtotal, total, discount = 0, rentalStartDate, rentalEndDate } = quote
  const days = daysFromTo(rentalStartDate, rentalEndDate) || 1
  const sum = roundMoney(sumOfLines(items, days) - discount)
  return sum === (subtotal ?? roundMoney((total ?? 0) - tax))
}
