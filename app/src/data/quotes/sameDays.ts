import type { Quote } from '@/data/records/customerQuotes'

type ServiceDays = Pick<Quote, 'leistungsdatumStart' | 'leistungsdatumEnd'>

export const periodOf = ({ leistungsdatumStart: start, leistungsdatumEnd: end }: ServiceDays) => ({
  start: start || end || '',
  end: end || start || '',
})

/** Whether all days of a quote are over. */
export function isPast(quote: ServiceDays, today: string): boolean {
  const { end } = periodOf(quote)
  return !!end && end < today
}

/** Whether both are for some of the same days. */
export function isThen(one: ServiceDays, other: ServiceDays): boolean {
  const { start, end } = periodOf(one)
  const days = periodOf(other)
  return !!start && !!days.start && days.start <= end && start <= days.end
}
