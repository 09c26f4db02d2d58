import type { RentalStatus } from '@/data/records/rentalTransactions'
import type { GearRequestStatus } from './gearRequest'

/** Which of several requests for one thing is shown: what is further on, and still going on. */
export const statusPriority: Readonly<Partial<Record<GearRequestStatus, number>>> = {
  active: 7,
  confirmed: 6,
  quoted: 5,
  renegotiating: 5,
  requested: 4,
  returned: 3,
  completed: 2,
}

/** What the owner's rental says once a request has come so far. */
export const rentalStatusOf: Readonly<Partial<Record<GearRequestStatus, RentalStatus>>> = {
  requested: 'requested',
  quoted: 'quoted',
  renegotiating: 'quoted',
  confirmed: 'accepted',
  active: 'active',
  returned: 'returned',
  completed: 'completed',
  declined: 'cancelled',
  cancelled: 'cancelled',
  expired: 'cancelled',
}

/** The request's status for a rental that has begun; undefined for what the other side is not told. */
export const requestStatusOf = (status: string | undefined): GearRequestStatus | undefined =>
  new Map<string | undefined, GearRequestStatus>([
    ['accepted', 'confirmed'],
    ['confirmed', 'confirmed'],
    ['active', 'active'],
    ['returned', 'returned'],
    ['invoiced', 'completed'],
    ['completed', 'completed'],
    ['archived', 'completed'],
  ]).get(status)

const agreed: ReadonlySet<string> = new Set(['confirmed', 'active', 'returned', 'completed'])
const ended: ReadonlySet<string> = new Set(['completed', 'declined', 'cancelled', 'expired'])

/** Whether both sides have said yes. */
export const isAgreed = ({ status }: { status: string }): boolean => agreed.has(status)

/** Nobody has anything left to do. */
export const isEnded = ({ status }: { status: string }): boolean => ended.has(status)

/** Whether the gear won't come, and can be asked for again. */
export const isRefused = ({ status }: { status: string }): boolean =>
  isEnded({ status }) && !isAgreed({ status })

/** The gear is promised to the requester, or with them. */
export const isLentOut = ({ status }: { status: string }): boolean =>
  status === 'confirmed' || status === 'active'

/** Whether it can still be called off: gear that is with the requester has to come back first. */
export const mayBeCalledOff = ({ status }: { status: string }): boolean =>
  !isEnded({ status }) && status !== 'active' && status !== 'returned'
