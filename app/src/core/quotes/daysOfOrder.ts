import { movedServiceDays } from '@/data/invoices'
import type { Quote } from '@/data/records/customerQuotes'
import { projectOfQuote } from './createProjectFromQuote'

/** The quote with the days on which its work is done: the shoot may have moved since the customer read it. */
export function withDaysOfProject(quote: Quote): Quote {
  const isMadeFrom = quote.sourceRefs?.some(({ kind }) => kind === 'project')
  const hasMade = quote.events?.some(({ action }) => action === 'project_created')
  const days =
    isMadeFrom || hasMade ? movedServiceDays(quote, projectOfQuote(quote), { ofShoot: hasMade }) : null
  return days ? { ...quote, ...days } : quote
}
