import { dayNumber, toDay } from '@common/wallTime'
import type { Quote } from '@/data/records/customerQuotes'

/** The last day on which something is paid in advance; null while nobody knows when the work begins. */
export function dayBeforeWork({ leistungsdatumStart }: Pick<Quote, 'leistungsdatumStart'>): string | null {
  const first = dayNumber(leistungsdatumStart)
  return Number.isNaN(first) ? null : toDay(first - 1)
}

/** Moves the last day of the deposit along with the work, but for one that somebody has chosen. */
export function withDepositBeforeWork(quote: Quote, before: Quote): Quote {
  const { deposit } = quote
  if (!deposit || deposit !== before.deposit) return quote
  const dueDate = dayBeforeWork(quote)
  const isProposed = (deposit.dueDate ?? null) === dayBeforeWork(before)
  return isProposed && dueDate !== deposit.dueDate ? { ...quote, deposit: { ...deposit, dueDate } } : quote
}
