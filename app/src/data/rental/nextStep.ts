import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { billOf } from './bill'
import { isBeforeHandover } from './lifecycle'
import { isFullyReturned } from './notes/quantities'

export type RentalStep = 'handOver' | 'takeBack' | 'returned' | 'invoice'

interface Billing {
  /** An invoice in the books bills it. */
  isInBooks?: boolean
  /** A customer has ordered it by a quote. */
  isSold?: boolean
}

/** What comes next; null once nothing does. Older versions left gear that is out as a draft. */
export function nextStepOf(
  rental: RentalTransaction,
  { isInBooks = false, isSold = false }: Billing = {},
): RentalStep | null {
  const { status, deliveryNote, invoice_number, linked_project_id, renter_name } = rental
  if (isBeforeHandover(status) && !deliveryNote?.finalizedAt) return 'handOver'
  if (isBeforeHandover(status) || status === 'active')
    return isFullyReturned(rental) ? 'returned' : 'takeBack'
  const isBilled = isInBooks || !!invoice_number?.trim()
  if (status !== 'returned' || isBilled) return null
  // Own gear on an own job costs nobody anything, unless somebody rents it.
  const isRented = !linked_project_id || !!renter_name?.trim()
  return isSold || (isRented && billOf(rental).total > 0) ? 'invoice' : null
}
