import { roundMoney } from '@common/money'
import type { ComputedEntry, PayLine } from './types'

/**
 * What the hours of a day up to `limit` are paid as overtime, and all else that it pays. A customer who has bought ten hours
 * gets no ninth one on top, though the person's own agreement has a shorter day.
 */
export function splitPay(
  { payLines, netHours }: Pick<ComputedEntry, 'payLines' | 'netHours'>,
  limit: number,
): { overtimeWithin: PayLine[]; others: PayLine[] } {
  const overtime = payLines.find(({ kind }) => kind === 'overtime')
  const { hours: paid = 0, from: start = netHours - paid } = overtime ?? {}
  const overtimeWithin: PayLine[] = []
  const others: PayLine[] = []
  for (const line of payLines) {
    const { kind, hours = 0, upTo, amount } = line
    const end = Math.min(upTo ?? Number.POSITIVE_INFINITY, start + paid)
    const isOvertime = kind === 'overtime' || kind === 'dailyTier'
    // Hours are minutes in fractions, whose last digits say nothing.
    const before = roundMoney(limit - (end - hours), 6)
    const within = isOvertime ? Math.min(hours, Math.max(0, before)) : 0
    const part = hours ? roundMoney((amount * within) / hours) : 0
    if (within) overtimeWithin.push({ ...line, hours: within, amount: part })
    if (!within) others.push(line)
    else if (hours - within > 1e-6)
      others.push({ ...line, hours: hours - within, amount: roundMoney(amount - part), from: limit })
  }
  return { overtimeWithin, others }
}
