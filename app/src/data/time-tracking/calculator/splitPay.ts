import { roundMoney } from '@common/money'
import type { ComputedEntry, PayKind, PayLine } from './types'

/** What a customer has agreed on for the hours of somebody's day. */
export interface HourTerms {
  /** How long a day is that they buy; 0 where only the timesheet says it. */
  hours: number
  /** What kinds of pay cost them on top of an hour, where somebody has named it. */
  percents: Partial<Record<PayKind, number | undefined>>
}

/**
 * What of a day's pay its customer has bought with the day, and all else. Whoever has bought ten hours gets no ninth one on
 * top, though the person's own agreement has a shorter day, and no surcharge that costs them 0 %.
 */
export function splitPay(
  { payLines, netHours }: Pick<ComputedEntry, 'payLines' | 'netHours'>,
  { hours: limit, percents }: HourTerms = { hours: 0, percents: {} },
): { within: PayLine[]; others: PayLine[] } {
  const endOf = ({ hours = 0, from = netHours - hours }: PayLine) => from + hours
  const overtime = payLines.filter(({ kind }) => kind === 'overtime')
  const last = overtime.length ? Math.max(...overtime.map(endOf)) : netHours
  const within: PayLine[] = []
  const others: PayLine[] = []
  for (const line of payLines) {
    const { kind, hours = 0, upTo, amount } = line
    if (percents[kind] === 0) {
      within.push(line)
      continue
    }
    const end = kind === 'overtime' ? endOf(line) : Math.min(upTo ?? Number.POSITIVE_INFINITY, last)
    const isOvertime = kind === 'overtime' || kind === 'dailyTier'
    // Hours are minutes in fractions, whose last digits say nothing.
    const before = roundMoney(limit - (end - hours), 6)
    const sold = isOvertime ? Math.min(hours, Math.max(0, before)) : 0
    const part = hours ? roundMoney((amount * sold) / hours) : 0
    if (sold) within.push({ ...line, hours: sold, amount: part })
    if (!sold) others.push(line)
    else if (hours - sold > 1e-6)
      others.push({ ...line, hours: hours - sold, amount: roundMoney(amount - part), from: limit })
  }
  return { within, others }
}
