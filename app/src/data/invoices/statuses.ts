import type { InvoiceStatus } from '@/data/records/invoices'
import { allowsStatus, type StatusTable } from '../statusTable'

export const STATUS_TRANSITIONS: StatusTable<InvoiceStatus> = {
  draft: ['pending', 'finalized'],
  pending: ['draft', 'finalized'],
  finalized: ['sent', 'overdue', 'paid', 'cancelled'],
  sent: ['overdue', 'partially_paid', 'paid', 'cancelled'],
  overdue: ['paid', 'cancelled'],
  partially_paid: ['paid', 'sent', 'overdue'],
  paid: ['partially_paid', 'cancelled'],
  cancelled: [],
}

export const canTransition = (from: unknown, to: unknown): boolean =>
  allowsStatus(STATUS_TRANSITIONS, from, to)

/** Whether an invoice has its number: from then on it is a document that somebody may hold in hands. */
export const isIssued = ({ status = 'draft' }: { status?: InvoiceStatus }): boolean =>
  status !== 'draft' && status !== 'pending'
