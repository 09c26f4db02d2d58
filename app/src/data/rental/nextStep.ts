import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { billOf } from './bill'
import { isBeforeHandover } from './lifecycle'
import { isFullyReturned } from './notes/quantities'

export type RentalStep = 'handOver' | 'takeBack' | 'returned' | 'invoice' | 'invoiceRest'

interface Billing {
  /** An invoice in the books bills it. */
  isInBooks?: boolean
  /** A customer has ordered it by a quote. */
  isSold?: boolean
  /** It was extended since its invoice, or more gear has joined. */
  hasMore?: boolean
  /** "YYYY-MM-DD" */
  today?: string
}

/** What comes next; null once nothing does. Older versions left gear that is out as a draft. */
export function nextStepOf(
  rental: RentalTransaction,
  { isInBooks = false, isSold = false, hasMore = false, today = '' }: Billing = {},
): RentalStep | null {
  const { status, deliveryNote, invoice_number, linked_project_id, renter_name, end_date } = rental
  const isBilled = isInBooks || !!invoice_number?.trim()
  // Nobody noted that the gear went out: the job is done and billed all the same.
  const isDone = isBilled && !!end_date && end_date < today
  if (isBeforeHandover(status) && !deliveryNote?.finalizedAt && isDone) return 'returned'
  if (isBeforeHandover(status) && !deliveryNote?.finalizedAt) return 'handOver'
  if (isBeforeHandover(status) || status === 'active')
    return isFullyReturned(rental) ? 'returned' : 'takeBack'
  if (status === 'returned' && hasMore) return 'invoiceRest'
  if (status !== 'returned' || isBilled) return null
  // Own gear on an own job costs nobody anything, unless somebody rents it.
  const isRented = !linked_project_id || !!renter_name?.trim()
  return isSold || (isRented && billOf(rental).total > 0) ? 'invoice' : null
}
