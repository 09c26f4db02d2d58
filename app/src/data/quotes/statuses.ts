/*
 * Holds the steps a quote may take from one status to the next, and derives from that one table
 * the list of statuses, the locked ones and the check of a step.
 */
import type { QuoteStatus } from '@/data/records/customerQuotes'
import { allowsStatus, type StatusTable } from '../statusTable'

/**
 * An expired quote can be sent again, but a declined one can only be superseded.
 */
const QUOTE_TRANSITIONS: StatusTable<QuoteStatus> = {
  draft: ['pending', 'cancelled'],
  pending: ['draft', 'sent', 'cancelled'],
  sent: ['accepted', 'declined', 'expired', 'cancelled', 'superseded'],
  expired: ['sent', 'cancelled', 'superseded'],
  accepted: ['converted_to_invoice', 'converted_to_contract', 'cancelled', 'superseded'],
  declined: ['superseded'],
  converted_to_invoice: [],
  converted_to_contract: [],
  cancelled: [],
  superseded: [],
}

/**
 * Follows the order of the keys above; a status added there is locked unless the filter below
 * names it.
 */
export const QUOTE_STATUS = Object.keys(QUOTE_TRANSITIONS) as readonly QuoteStatus[]

/** What the quote says no longer changes. */
export const QUOTE_LOCKED_STATUSES: readonly QuoteStatus[] = QUOTE_STATUS.filter(
  (status) => status !== 'draft' && status !== 'pending',
)

export const canTransitionQuoteStatus = (from: unknown, to: unknown): boolean =>
  allowsStatus(QUOTE_TRANSITIONS, from, to)
