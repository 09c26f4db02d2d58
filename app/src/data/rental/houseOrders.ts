import type { HouseOrder, OrderStatus, OrderStep } from '@/data/records/project-sections/houseOrders'
import type { ProviderPickupAppointment } from '@/data/records/project-sections/providerPickupAppointments'
import type { Project } from '@/types'
import { toLocalTime } from './appointmentTimes'

/** Whether another device had taken the same step, of which whoever noted this one didn't know yet. */
const isKnown = (step: OrderStep, before: readonly OrderStep[]): boolean =>
  before.at(-1)?.status === step.status ||
  (step.place !== undefined &&
    before.some(({ place, status }) => place === step.place && status === step.status))

/** The steps of an order, the first one first. */
export function stepsOf(order: HouseOrder | undefined): readonly OrderStep[] {
  const steps: OrderStep[] = []
  for (const step of (order?.steps ?? []).toSorted((a, b) => a.at.localeCompare(b.at)))
    if (!isKnown(step, steps)) steps.push(step)
  return steps
}

export const statusOfOrder = (order: HouseOrder | undefined): OrderStatus =>
  stepsOf(order).at(-1)?.status ?? 'not_sent'

/** Whether the house has handed over its gear, and waits for it. */
export const isOrderOut = (order: HouseOrder | undefined): boolean =>
  ['picked_up', 'active'].includes(statusOfOrder(order))

/** What comes next where nobody knows more. "Requested" and "Out" are steps that many orders do without. */
const usualNext: Readonly<Record<OrderStatus, OrderStatus | undefined>> = {
  not_sent: 'waiting_for_quote',
  waiting_for_quote: 'quoted',
  quoted: 'approved',
  request_submitted: 'approved',
  approved: 'reserved',
  reserved: 'picked_up',
  picked_up: 'returned',
  active: 'returned',
  returned: 'completed',
  completed: undefined,
  cancelled: undefined,
}

/**
 * Whether a house has its gear back by the return checklist. That list says nothing of what is ordered or picked up after it
 * was finalized, as for a second block of the shoot.
 */
export function isReturnedTo(
  houseId: string,
  project: Pick<Project, 'houseOrders' | 'providerPickupAppointments' | 'returnLists'>,
): boolean {
  const { isFinalized = false, finalizedAt } = project.returnLists?.rental ?? {}
  if (!isFinalized || !finalizedAt) return isFinalized
  const lastStep = stepsOf(project.houseOrders?.[houseId]).at(-1)
  const pickupAt = project.providerPickupAppointments?.[houseId]?.pickupAt
  return [lastStep?.at, pickupAt].every((time) => toLocalTime(time) <= toLocalTime(finalizedAt))
}

const beforeReserved: readonly OrderStatus[] = [
  'not_sent',
  'waiting_for_quote',
  'quoted',
  'request_submitted',
  'approved',
]

interface KnownOfOrder {
  appointment: ProviderPickupAppointment | undefined
  /** The house has its gear back by the return checklist. */
  isReturned: boolean
}

/**
 * The next step of an order. What the project knows already goes first: an agreed pickup means that the gear is reserved, a
 * finalized return that it is back. It is proposed, never set: a pickup may not have happened on its day.
 */
export function nextOrderStatus(
  status: OrderStatus,
  { appointment, isReturned }: KnownOfOrder,
): OrderStatus | undefined {
  if (isReturned && (status === 'reserved' || status === 'picked_up' || status === 'active'))
    return 'returned'
  if (appointment?.pickupAt && beforeReserved.includes(status)) return 'reserved'
  return usualNext[status]
}

/** Whether the next step is due: its day has come, or the project knows that it happened. */
export function isOrderDue(status: OrderStatus, known: KnownOfOrder, now: string): boolean {
  const next = nextOrderStatus(status, known)
  const { pickupAt, returnAt } = known.appointment ?? {}
  const isPast = (time: string | undefined) => !!time && toLocalTime(time) <= now
  if (next === 'picked_up') return isPast(pickupAt)
  if (next === 'returned') return known.isReturned || isPast(returnAt)
  return next === 'reserved' && !!pickupAt
}
