import { dayNumber, toDay } from '@common/wallTime'
import type { Quote } from '@/data/records/customerQuotes'

type Dated = Pick<Quote, 'leistungsdatumStart' | 'issueDate'>

/**
 * The last day on which something is paid in advance; null while nobody knows when the work begins, and where it had begun
 * before the quote was written.
 */
export function dayBeforeWork({ leistungsdatumStart, issueDate }: Dated): string | null {
  const last = dayNumber(leistungsdatumStart) - 1
  return Number.isNaN(last) || last < dayNumber(issueDate) ? null : toDay(last)
}

/** Moves the last day of the deposit along with the work, but for one that somebody has chosen. */
export function withDepositBeforeWork(quote: Quote, before: Quote): Quote {
  const { deposit } = quote
  if (!deposit || deposit !== before.deposit) return quote
  const dueDate = dayBeforeWork(quote)
  const isProposed = (deposit.dueDate ?? null) === dayBeforeWork(before)
  return isProposed && dueDate !== deposit.dueDate ? { ...quote, deposit: { ...deposit, dueDate } } : quote
}
