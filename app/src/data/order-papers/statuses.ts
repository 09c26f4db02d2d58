/*
 * Says which status may follow which, for order confirmations and for delivery notes. Each table
 * maps a status to its permitted successors, and the two functions look a move up there without
 * changing anything. Cancelled and superseded are final in both.
 */
import type { DeliveryNoteStatus } from '@/data/records/deliveryNotes'
import type { OrderConfirmationStatus } from '@/data/records/orderConfirmations'
import { allowsStatus, type StatusTable } from '../statusTable'

const orderConfirmations: StatusTable<OrderConfirmationStatus> = {
  draft: ['pending'],
  pending: ['draft', 'sent', 'cancelled', 'superseded'],
  sent: ['acknowledged', 'expired', 'cancelled', 'superseded'],
  acknowledged: ['cancelled', 'superseded'],
  expired: ['cancelled', 'superseded'],
  cancelled: [],
  superseded: [],
}

/**
 * A draft cannot be sent directly, it has to become pending first. Once sent, a note never returns
 * to draft.
 */
const deliveryNotes: StatusTable<DeliveryNoteStatus> = {
  draft: ['pending'],
  pending: ['draft', 'sent', 'cancelled', 'superseded'],
  sent: ['delivered', 'cancelled', 'superseded'],
  delivered: ['returned', 'cancelled', 'superseded'],
  returned: ['cancelled', 'superseded'],
  cancelled: [],
  superseded: [],
}

/** No other place checks these moves: ask before each. A missing status is a draft. */
export const canMoveOrderConfirmation = (from: unknown, to: unknown): boolean =>
  allowsStatus(orderConfirmations, from ?? 'draft', to)

export const canMoveDeliveryNote = (from: unknown, to: unknown): boolean =>
  allowsStatus(deliveryNotes, from ?? 'draft', to)
