import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isBooked, isInTab, isOut } from '@/data/rental'

type Rental = RentalTransaction
export type PartId = 'out' | 'booked' | 'offers' | 'returned' | 'putAway'

const partOf = (rental: Rental): PartId => {
  if (rental.status === 'active') return isOut(rental) ? 'out' : 'returned'
  if (isBooked(rental.status)) return 'booked'
  if (isInTab(rental, 'active')) return 'offers'
  return isInTab(rental, 'completed') ? 'returned' : 'putAway'
}

const order: readonly PartId[] = ['out', 'booked', 'offers', 'returned', 'putAway']

const byDay = (field: 'start_date' | 'end_date', direction: 1 | -1) => (one: Rental, other: Rental) =>
  direction * (one[field] ?? '').localeCompare(other[field] ?? '') || one.id.localeCompare(other.id)

/** What is out first, with what is late on top; then what comes next, and last what is over. */
export function groupSubrentals(rentals: readonly Rental[]) {
  const parts = new Map<PartId, Rental[]>(order.map((id) => [id, []]))
  for (const rental of rentals) parts.get(partOf(rental))?.push(rental)
  return order.flatMap((id) => {
    const entries = parts.get(id) ?? []
    const isOver = id === 'returned' || id === 'putAway'
    const field = id === 'out' || isOver ? 'end_date' : 'start_date'
    const sorted = entries.sort(byDay(field, isOver ? -1 : 1))
    return sorted.length ? [{ id, entries: sorted }] : []
  })
}
