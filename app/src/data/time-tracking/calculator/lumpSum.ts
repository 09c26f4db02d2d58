import { roundMoney } from '@common/money'
import type { LumpSum, TimesheetProject } from '@/data/records/timesheetProjects'
import { compareTexts } from '@/shared/utils/compareTexts'
import { isSettledDay } from './settledDays'
import type { ComputedEntry } from './types'

/** What one day has of a sum that was agreed for all of them. */
export const lumpSumShare = ({ sum, days }: Pick<LumpSum, 'sum' | 'days'>): number =>
  roundMoney(sum / (days || 1))

/**
 * The lump sum that a timesheet pays. Whoever gives it another rate has ended that, also where an older version did so,
 * which knows the rate alone.
 */
export function lumpSumOf({ lumpSum, rate }: TimesheetProject): LumpSum | undefined {
  const isPaid = lumpSum && rate?.amount === lumpSumShare(lumpSum) && (rate.type ?? 'daily') === 'daily'
  return isPaid ? lumpSum : undefined
}

const ownPayOf = ({ payLines }: ComputedEntry) =>
  payLines.reduce((sum, { kind, amount }) => (kind === 'production' ? sum : sum + amount), 0)

const isPaidDay = ({ payLines }: ComputedEntry) => payLines.some(({ kind }) => kind === 'dayRate')

const withShare = (day: ComputedEntry, amount: number): ComputedEntry => ({
  ...day,
  surcharges: { ...day.surcharges, night: 0, saturday: 0, sunday: 0, sixthDay: 0, holiday: 0 },
  payLines: amount ? [{ kind: 'dayRate', share: 'contract', price: amount, amount }] : [],
  totalEarnings: amount,
})

/**
 * Pays the days of a timesheet one sum, however many there are: each has its share until the sum is used up, and the
 * last one takes the rest. Days that production has keep their pay.
 */
export function shareLumpSum(days: readonly ComputedEntry[], sheet: TimesheetProject): ComputedEntry[] {
  const lumpSum = lumpSumOf(sheet)
  if (!lumpSum) return [...days]
  const share = lumpSumShare(lumpSum)
  const settled = new Set(days.filter((day) => isSettledDay(day, sheet)))
  let left = roundMoney(lumpSum.sum - [...settled].reduce((sum, day) => sum + ownPayOf(day), 0))
  const amounts = new Map<ComputedEntry, number>()
  const paid = days.filter(isPaidDay).toSorted((one, other) => compareTexts(one.date, other.date))
  for (const [index, day] of paid.entries()) {
    if (settled.has(day)) continue
    const isLast = index + 1 >= lumpSum.days || day.date >= lumpSum.lastDay
    const amount = Math.max(0, isLast ? left : Math.min(share, left))
    left = roundMoney(left - amount)
    amounts.set(day, amount)
  }
  return days.map((day) => (settled.has(day) ? day : withShare(day, amounts.get(day) ?? 0)))
}

/** What nobody has earned so far of a lump sum, and the last day that could take it; null where nothing is left. */
export function restOfLumpSum(
  days: readonly ComputedEntry[],
  sheet: TimesheetProject,
): { amount: number; last: ComputedEntry; isSettled: boolean } | null {
  const lumpSum = lumpSumOf(sheet)
  const last = days
    .filter(isPaidDay)
    .reduce<ComputedEntry | null>((latest, day) => (latest && latest.date > day.date ? latest : day), null)
  if (!lumpSum || !last) return null
  const amount = roundMoney(lumpSum.sum - days.reduce((sum, day) => sum + ownPayOf(day), 0))
  return amount > 0 ? { amount, last, isSettled: isSettledDay(last, sheet) } : null
}
