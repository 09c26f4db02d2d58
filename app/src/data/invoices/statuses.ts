import type { InvoiceStatus } from '@/data/records/invoices'

export const STATUS_TRANSITIONS: Readonly<Record<InvoiceStatus, readonly InvoiceStatus[]>> = {
  draft: ['pending', 'finalized'],
  pending: ['draft', 'finalized'],
  finalized: ['sent', 'overdue', 'paid', 'cancelled'],
  sent: ['overdue', 'partially_paid', 'paid', 'cancelled'],
  overdue: ['paid', 'cancelled'],
  partially_paid: ['paid', 'sent', 'overdue'],
  paid: ['partially_paid', 'cancelled'],
  cancelled: [],
}

/** Staying is no move. */
export const canTransition = (from: unknown, to: unknown): boolean =>
  typeof from === 'string' &&
  Object.hasOwn(STATUS_TRANSITIONS, from) &&
  STATUS_TRANSITIONS[from as InvoiceStatus].some((status) => status === to)

/** Whether it has its number: from then on it is a document that somebody may hold in hands. */
export const isIssued = ({ status = 'draft' }: { status?: InvoiceStatus }): boolean =>
  status !== 'draft' && status !== 'pending'
