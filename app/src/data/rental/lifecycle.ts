import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { toIsoDay } from '@/shared/utils/dates'

type Status = RentalTransaction['status']

const oneOf =
  (...statuses: readonly NonNullable<Status>[]) =>
  (status: Status): boolean =>
    statuses.includes(status ?? 'draft')

/** The gear is promised, and may be out. */
export const isBooked = oneOf('accepted', 'confirmed', 'active')

/** Somebody counts on the gear by a request of theirs: they hear that it won't come before it is free for others. */
export const isPromised = ({ gear_request_id, status }: RentalTransaction): boolean =>
  !!gear_request_id && isBooked(status) && status !== 'active'

/** Everything is back. */
export const isBack = oneOf('returned', 'invoiced', 'completed', 'archived')

/** Somebody said that everything is back. What is put away may never have gone out. */
export const isReturned = oneOf('returned', 'invoiced', 'completed')

/** The gear is still here, and may go out. */
export const isBeforeHandover = oneOf('draft', 'requested', 'quoted', 'accepted', 'confirmed')

/**
 * Whether this status would free gear for others on which somebody counts by a request of theirs. To put a rental away
 * once its last day is over frees nothing.
 */
export const breaksPromise = (
  rental: RentalTransaction,
  status: RentalTransaction['status'],
  today: string,
): boolean => {
  if (!isPromised(rental) || isBooked(status)) return false
  if (status === 'archived') return !rental.end_date || rental.end_date >= today
  return status === 'cancelled' || isBeforeHandover(status)
}

/** The renter has said yes: from then on its lines are compared with what they were. */
export const isAccepted = (status: Status): boolean => isBooked(status) || isBack(status)

export type SubrentalListTab = 'active' | 'completed' | 'all'

const isPutAway = oneOf('archived', 'cancelled')

export const isInTab = ({ status }: Pick<RentalTransaction, 'status'>, tab: SubrentalListTab): boolean =>
  tab === 'all' || (tab === 'completed' ? isReturned(status) : !isReturned(status) && !isPutAway(status))

const isBeforeQuote = oneOf('draft', 'requested')

/** Whether somebody has been told what it costs. */
export const isPriceTold = (status: Status): boolean => !isBeforeQuote(status)

/** Whether the last day has gone by: rates that rise afterwards change nothing about it. */
export const isOver = ({ end_date }: Pick<RentalTransaction, 'end_date'>, today = toIsoDay()): boolean =>
  !!end_date && end_date < today

/** Producing a quote moves these on. */
export const statusOnceQuoted = (status: Status): NonNullable<Status> =>
  !status || isBeforeQuote(status) ? 'quoted' : status
