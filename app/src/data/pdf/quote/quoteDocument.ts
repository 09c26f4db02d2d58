import type { LayoutTemplate } from '@/data/pdf-templates'
import type { Quote } from '@/data/records/customerQuotes'
import type { PaperSeller } from '@/data/records/invoicePapers'

export interface QuoteSeller extends PaperSeller {
  privacyUrl?: string
}

/** What the paper of a quote is made from, whether it is a draft or was sent. */
export interface QuoteDocument {
  quote: Quote
  seller: QuoteSeller
  projectName?: string | undefined
  accentColor?: string | null
  /** The logo as a data address. */
  logo?: string | undefined
  /** The version of the terms that the quote names, in full. */
  agbText?: string | undefined
  /** Where the customer reads the terms, too. */
  agbLinkUrl?: string | undefined
  /** The paper's layout; without one it has the standard look. */
  layout?: LayoutTemplate | null
}
