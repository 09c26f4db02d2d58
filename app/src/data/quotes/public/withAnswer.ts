import type { Quote } from '@/data/records/customerQuotes'
import { withQuoteEvent } from '../quoteRecord'
import { canTransitionQuoteStatus } from '../statuses'

/** What the server knows of a customer's answer. */
export interface QuoteAnswerEvent {
  id: string
  quote_id: string
  answer: 'accepted' | 'declined'
  alternatives: Record<string, string>
  options: string[]
  decline_reason: string | null
  signer_name: string | null
  /** ISO 8601 */
  answered_at: string
}

/**
 * The quote with the customer's answer: all devices write the same. Undefined while it is not known here as sent, so
 * whoever asks has to come back.
 */
export function withAnswer(quote: Quote, event: QuoteAnswerEvent): Quote | undefined {
  const { id, answer, answered_at: at } = event
  if (quote.events?.some((known) => known.id === id)) return quote
  const { status = 'draft' } = quote
  if (status === 'draft' || status === 'pending') return undefined
  // An answer in time counts, though some device has noted the last day as over.
  const moves = status === 'expired' || canTransitionQuoteStatus(status, answer)
  const answered =
    answer === 'accepted'
      ? {
          acceptedAt: at,
          acceptedAlternativeSelections: event.alternatives,
          acceptedOptionalSelections: event.options,
        }
      : { declinedAt: at, declineReason: event.decline_reason }
  return withQuoteEvent(moves ? { ...quote, ...answered, status: answer } : quote, {
    id,
    at,
    action: answer,
    details: { signerName: event.signer_name, reason: event.decline_reason },
  })
}
