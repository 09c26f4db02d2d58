import { wallTimeOf } from '@common/wallTime'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { closedNotesOf } from './notes/noteRef'
import { isFullyReturned } from './notes/quantities'

/** Gear of this sub-rental is with its renter. Once all of it is back, it isn't, though nobody has set the status yet. */
export const isOut = (rental: RentalTransaction): boolean =>
  rental.status === 'active' && !(closedNotesOf(rental, 'return').length && isFullyReturned(rental))

/** Out, though its return appointment, or without one its whole last day, is over. */
export function isOverdue(rental: RentalTransaction, now = new Date()): boolean {
  if (!isOut(rental)) return false
  const { return_at, end_date } = rental
  const due = new Date(return_at || Number.NaN).getTime()
  if (!Number.isNaN(due)) return due < now.getTime()
  return !!end_date && end_date.slice(0, 10) < wallTimeOf(now).day
}
