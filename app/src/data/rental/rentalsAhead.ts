import { whileOut } from '@/data/calendar'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isBack } from './lifecycle'
import { closedNotesOf } from './notes/noteRef'
import { getOutstandingQuantities } from './notes/quantities'
import { linesOf } from './pricing'

/** A sub-rental as it keeps gear away: without the units that have come back. */
export function withoutReturned(rental: RentalTransaction): RentalTransaction {
  if (!isBack(rental.status) && !closedNotesOf(rental, 'return').length) return rental
  const out = getOutstandingQuantities(rental)
  const items = linesOf(rental).flatMap((line) => {
    const quantity = out.get(line.id)
    return quantity ? { ...line, quantity } : []
  })
  const { owned_gear_id: _, ownedGearItemId: __, ...rest } = rental
  return { ...rest, items }
}

/**
 * Sub-rentals as they keep own gear away from a day ("2026-03-29") on, for whoever asks what is free: gear that came
 * back early is, and gear that went out early or is late is not.
 */
export const rentalsAhead = (rentals: readonly RentalTransaction[], today: string): RentalTransaction[] =>
  rentals.map((agreed) => {
    const rental = whileOut(agreed, today)
    const start = (rental.start_date || rental.startDate || '').slice(0, 10)
    // What has not begun can't be back, though it may be paid.
    return !start || start > today ? rental : withoutReturned(rental)
  })
