import { useEffect } from 'react'
import { Navigate, useParams } from 'react-router'
import { forgetUntouchedQuote } from '@/core/quotes'
import { useRecord } from '@/core/records'
import { QUOTE_LOCKED_STATUSES } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { MissingQuote } from './MissingQuote'
import { QuoteEditorPage } from './QuoteEditorPage'

/** The form of the quote that the address names. What was sent is only read. */
export default function QuoteEditorRoute() {
  const { id = '' } = useParams()
  const quote = useRecord(customerQuotes, id)
  useEffect(
    () => () => {
      // While somebody develops it, React leaves and comes back at once.
      setTimeout(() => !location.pathname.includes(id) && void forgetUntouchedQuote(id))
    },
    [id],
  )
  if (!quote || quote.deletedAt) return <MissingQuote />
  return QUOTE_LOCKED_STATUSES.some((status) => status === quote.status) ? (
    <Navigate to={`/accounting/quotes/${id}`} replace />
  ) : (
    <QuoteEditorPage key={id} quote={quote} />
  )
}
