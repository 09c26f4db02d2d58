import { newSubrental } from '@/core/rental'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { toIsoDay } from '@/shared/utils/dates'

export type BegunRental = Omit<RentalTransaction, 'id'> & { id?: string }

/** Gear that goes out at once only lacks its last day. */
export const beginSubrental = (renter_name = ''): BegunRental => ({
  ...newSubrental(),
  renter_name,
  start_date: toIsoDay(),
  end_date: '',
})
