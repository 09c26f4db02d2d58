import type { PublicQuote } from '../../../common/sales/publicQuote'

/** A row of `quote_acceptance_events`. */
export interface QuoteAnswerRow {
  id: string
  answer: 'accepted' | 'declined'
  alternatives: Record<string, string>
  options: string[]
  answered_at: string
  content_hash: string
  terms_hash: string | null
  signer_name: string | null
  signature: string | null
}

/** A quote whose reader knows its postal code. */
export interface VisitedQuote {
  uid: string
  quoteId: string
  quote: PublicQuote
  paper: string
  lastDay: string
  contentHash: string
  event: QuoteAnswerRow | null
}
