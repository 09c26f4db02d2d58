import type { Quote } from '@/data/records/customerQuotes'

/** The paper as the customer gets it. */
export function QuotePaper(_: { quote: Quote }) {
  return null
}
