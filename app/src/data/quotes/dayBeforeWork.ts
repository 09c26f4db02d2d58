import { dayNumber, toDay } from '@common/wallTime'
import type { Quote } from '@/data/records/customerQuotes'

/** The last day on which something is paid in advance; null while nobody knows when the work begins. */
export function dayBeforeWork({ leistungsdatumStart }: Pick<Quote, 'leistungsdatumStart'>): string | null {
  const first = dayNumber(leistungsdatumStart)
  return Number.isNaN(first) ? null : toDay(first - 1)
}
