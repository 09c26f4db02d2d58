import { roundMoney } from '@common/money'
import { dayMs, dayNumber, toDay } from '@common/wallTime'
import { countUnits, isOwnedGearDeleted } from '@/data/owned-gear'
import type { Invoice } from '@/data/records/invoices'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isAccepted } from './lifecycle'
import { linesOf, unitsInSums } from './pricing'

export interface UsagePeriod {
  /** "YYYY-MM-DD"; without an end it lasts until now. */
  start_date: string
  end_date?: string | undefined
  revenue?: number
  cost?: number
}

export interface GearUtilization {
  totalDays: number
  usedDays: number
  /** The use in percent. Periods that overlap count twice, so it may exceed 100. */
  utilizationRate: number
  revenue: number
  costs: number
  profit: number
}

/** How much of a window ("YYYY-MM-DD", both included) one item was in use. */
export function computeGearUtilization(
  periods: readonly UsagePeriod[],
  windowStart: string,
  windowEnd: string,
  today = toDay(Math.floor(Date.now() / dayMs)),
): GearUtilization {
  const first = dayNumber(windowStart)
  const last = dayNumber(windowEnd)
  const totalDays = last - first + 1
  const sums = { usedDays: 0, revenue: 0, costs: 0 }
  for (const { start_date, end_date, revenue = 0, cost = 0 } of periods) {
    const start = dayNumber(start_date)
    const end = dayNumber(end_date || today)
    if (!(end >= first && start <= last)) continue
    sums.usedDays += Math.min(end, last) - Math.max(start, first) + 1
    sums.revenue += revenue
    sums.costs += cost
  }
  const utilizationRate = totalDays > 0 ? (sums.usedDays / totalDays) * 100 : 0
  return { totalDays, utilizationRate, ...sums, profit: sums.revenue - sums.costs }
}

const yearOfDays = 365

/** How much of all units was rented out over the last 12 months, in percent. */
export function computeFleetUtilization(
  gear: readonly OwnedGearItem[],
  rentals: readonly RentalTransaction[],
  today: string,
): number {
  const first = toDay(dayNumber(today) - yearOfDays + 1)
  const units = new Map(
    gear.filter((item) => !isOwnedGearDeleted(item)).map((item) => [item.id, countUnits(item)]),
  )
  const all = [...units.values()].reduce((sum, count) => sum + count, 0)
  let used = 0
  for (const rental of rentals) {
    const { linked_project_id, status, start_date = '', end_date } = rental
    if (linked_project_id || !isAccepted(status)) continue
    const { usedDays } = computeGearUtilization(
      [{ start_date, end_date: end_date || start_date }],
      first,
      today,
    )
    if (!usedDays) continue
    for (const line of linesOf(rental))
      used += usedDays * Math.min(unitsInSums(line), units.get(line.gear_id ?? '') ?? 0)
  }
  return all ? Math.min(100, (used / (all * yearOfDays)) * 100) : 0
}

const isOwed = ({ status, invoice_number }: RentalTransaction) =>
  !!invoice_number?.trim() && !['completed', 'archived', 'cancelled'].includes(status ?? 'draft')

/**
 * What renters still owe. Invoices in the books count before a sub-rental's own; `open` is what is left of each, by its
 * id.
 */
export function sumOutstandingAmount(
  invoices: readonly Pick<Invoice, 'id' | 'linkedSubrentalId' | 'isCreditNote' | 'deleted'>[],
  rentals: readonly RentalTransaction[],
  open: ReadonlyMap<string, number>,
): number {
  const inBooks = new Map<string, number>()
  for (const { id, linkedSubrentalId, isCreditNote, deleted } of invoices) {
    const amount = open.get(id)
    // A credit note has made less of what its invoice leaves open.
    if (linkedSubrentalId && !isCreditNote && !deleted && amount !== undefined)
      inBooks.set(linkedSubrentalId, (inBooks.get(linkedSubrentalId) ?? 0) + amount)
  }
  return roundMoney(
    rentals.reduce((sum, rental) => {
      const { id, total_amount = 0, amount_paid = 0 } = rental
      const own = isOwed(rental) ? Math.max(0, (Number(total_amount) || 0) - (Number(amount_paid) || 0)) : 0
      return sum + (inBooks.get(id) ?? own)
    }, 0),
  )
}
