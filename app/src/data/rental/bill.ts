import { roundMoney } from '@common/money'
import { allocateCentsLargestRemainder } from '@common/sales/allocateCents'
import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { groupItemsByCategory } from './groupItems'
import { calculateTotals, chargedTaxRate, dailyAmountOf, hasTotals, linesOf, unitsInSums } from './pricing'

/** A line as papers print it: the price of a day, and what all days come to. */
export interface SubrentalDocumentLine
  extends Pick<
    RentalTransactionItem,
    'gear_id' | 'categoryId' | 'note' | 'components' | '_gearSetId' | '_gearSetName'
  > {
  id: string
  name: string
  description: string
  /** A line without a quantity is a blanket. */
  quantity: number | 'blanket'
  unitPrice: number
  discountPct: number
  totalDiscount: number
  /** The line's total in whole cents: those of all lines add up to their rounded sum. */
  total: number
}

const between = (least: number, value: number | undefined, most = Number.POSITIVE_INFINITY) =>
  Math.min(most, Math.max(least, Number(value) || 0))

export function buildSubrentalDocumentLines(
  lines: readonly RentalTransactionItem[],
  dayFactor: number,
): SubrentalDocumentLine[] {
  const totals = allocateCentsLargestRemainder(
    lines.map((line) => ({ key: '', value: dailyAmountOf(line) * dayFactor })),
  )
  return lines.map((line, index) => {
    const { id, name = '', description, notes = '', quantity, price, discount } = line
    const { gear_id, categoryId, note, components, _gearSetId, _gearSetName } = line
    const unitPrice = between(0, price)
    return {
      id,
      name,
      description: description || notes,
      quantity: quantity ?? 'blanket',
      unitPrice,
      discountPct: between(0, discount, 100),
      totalDiscount: (unitPrice * unitsInSums(line) - dailyAmountOf(line)) * dayFactor,
      total: totals[index] ?? 0,
      gear_id,
      categoryId,
      note,
      _gearSetId,
      _gearSetName,
      ...(Array.isArray(components) && { components }),
    }
  })
}

/** What a sub-rental costs, to the cent: its quote, its invoice and the books say the same. */
export interface SubrentalBill {
  /** The lines by category, without those of 0 units. */
  lines: readonly SubrentalDocumentLine[]
  /** The days for which the lines are charged. */
  days: number
  /** What an agreed price adds to the lines, or takes off them. */
  difference: number
  subtotal: number
  tax: number
  total: number
}

/** The stored subtotal, which may be an agreed one; without it the total tells, else the lines. */
function netOf(rental: RentalTransaction): number {
  const { subtotal, total_amount } = rental
  const isStored = hasTotals(rental)
  if (isStored && subtotal != null) return roundMoney(subtotal)
  if (isStored && total_amount != null) return roundMoney(total_amount / (1 + chargedTaxRate(rental) / 100))
  return roundMoney(calculateTotals({ ...rental, items: [...linesOf(rental)] }).subtotal)
}

/**
 * An agreed price charges the days that lead to it: 300 at 100 a day are 3, though the period has 5. If none do, the
 * difference stands in a line of its own.
 */
export function billOf(rental: RentalTransaction): SubrentalBill {
  const items = linesOf(rental).filter((line) => unitsInSums(line) > 0)
  const ordered = groupItemsByCategory(items, rental.categories).flatMap((group) => group.items)
  const { days: period, dailySubtotal } = calculateTotals({ ...rental, items: ordered })
  const subtotal = netOf(rental)
  const agreed = dailySubtotal > 0 ? Math.round(subtotal / dailySubtotal) : 0
  const leadsTo = (days: number) => roundMoney(days * dailySubtotal) === subtotal
  const days = !leadsTo(period) && agreed > 0 && leadsTo(agreed) ? agreed : period
  const tax = roundMoney((subtotal * chargedTaxRate(rental)) / 100)
  return {
    lines: buildSubrentalDocumentLines(ordered, days),
    days,
    subtotal,
    tax,
    difference: roundMoney(subtotal - roundMoney(days * dailySubtotal)),
    total: roundMoney(subtotal + tax),
  }
}
