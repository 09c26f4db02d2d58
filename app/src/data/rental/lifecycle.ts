import type { RentalTransaction } from '@/data/records/rentalTransactions'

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

/** The gear is still here, and may go out. */
export const isBeforeHandover = oneOf('draft', 'requested', 'quoted', 'accepted', 'confirmed')

/** The renter has said yes: from then on its lines are compared with what they were. */
export const isAccepted = (status: Status): boolean => isBooked(status) || isBack(status)

export type SubrentalListTab = 'active' | 'completed' | 'all'

const isCompleted = oneOf('returned', 'invoiced', 'completed')
const isPutAway = oneOf('archived', 'cancelled')

export const isInTab = ({ status }: Pick<RentalTransaction, 'status'>, tab: SubrentalListTab): boolean =>
  tab === 'all' || (tab === 'completed' ? isCompleted(status) : !isCompleted(status) && !isPutAway(status))

/** Producing a quote moves these on. */
export const statusOnceQuoted = (status: Status): NonNullable<Status> =>
  !status || status === 'draft' || status === 'requested' ? 'quoted' : status
