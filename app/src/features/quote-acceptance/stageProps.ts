import type { QuoteAnswer } from '@common/sales/publicQuote'
import type { OpenedQuote } from '@/data/quotes/public/postalCodeChallenge'

export interface StageProps {
  opened: OpenedQuote
  answer: QuoteAnswer
  onChange: (answer: QuoteAnswer) => void
  onNext: () => void
}
