import { updateSubrental } from '@/core/rental'
import { notifySubrentalStatus } from '@/data/notifications/factories'
import type { RentalStatus, RentalTransaction } from '@/data/records/rentalTransactions'
import type { Translate } from '@/i18n'
import { nameOfSubrental } from './words'

/** Moves a sub-rental on, and notes in the bell what became of the gear. */
export function moveSubrental(rental: RentalTransaction, status: RentalStatus, t: Translate): void {
  updateSubrental(rental.id, { status })
  void notifySubrentalStatus({ transactionId: rental.id, renterName: nameOfSubrental(t, rental), status })
}
