import { Navigate, useParams } from 'react-router'
import { useRecord } from '@/core/records'
import { QUOTE_LOCKED_STATUSES } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { MissingQuote } from '../editor/MissingQuote'
import { QuoteDetailPage } from './QuoteDetailPage'

/** The page of the quote that the address names. What is still written opens as a form. */
export default function QuoteRoute() {
  const { id = '' } = useParams()
  const quote = useRecord(customerQuotes, id)
  if (!quote || quote.deletedAt) return <MissingQuote />
  return QUOTE_LOCKED_STATUSES.some((status) => status === quote.status) ? (
    <QuoteDetailPage key={id} quote={quote} />
  ) : (
    <Navigate to={`/accounting/quotes/${id}/edit`} replace />
  )
}
