import { monthNumber, toMonth } from '@common/wallTime'

/** The last months ("YYYY-MM") up to this one, which stands at the end. */
export function monthsUntil(month: string, count: number): string[] {
  const first = monthNumber(month) - count + 1
  return Array.from({ length: Math.max(0, count) }, (_, index) => toMonth(first + index))
}
