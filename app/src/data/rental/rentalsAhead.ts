import { wallTimeOf } from '@common/wallTime'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isBack } from './lifecycle'
import { closedNotesOf } from './notes/noteRef'
import { getOutstandingQuantities } from './notes/quantities'
import { linesOf } from './pricing'

/** Gear that is picked up on the evening before its first day is gone since then. */
function sinceHandover(rental: RentalTransaction): RentalTransaction {
  const { start_date = '', deliveryNote } = rental
  const day = deliveryNote?.finalizedAt && wallTimeOf(new Date(deliveryNote.finalizedAt)).day
  return day && day < start_date.slice(0, 10) ? { ...rental, start_date: day } : rental
}

/** A sub-rental as it keeps gear away: since it was handed over, and without the units that have come back. */
export function withoutReturned(agreed: RentalTransaction): RentalTransaction {
  const rental = sinceHandover(agreed)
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
 * back early is, and late gear is not.
 */
export const rentalsAhead = (rentals: readonly RentalTransaction[], today: string): RentalTransaction[] =>
  rentals.map((agreed) => {
    const rental = sinceHandover(agreed)
    const { status, start_date, startDate, end_date, endDate } = rental
    const start = (start_date || startDate || '').slice(0, 10)
    // What has not begun can't be back, though it may be paid.
    if (!start || start > today) return rental
    const isLate = status === 'active' && (end_date || endDate || start).slice(0, 10) < today
    return withoutReturned(isLate ? { ...rental, end_date: today } : rental)
  })
