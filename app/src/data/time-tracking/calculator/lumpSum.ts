import { roundMoney } from '@common/money'
import type { LumpSum, TimesheetProject } from '@/data/records/timesheetProjects'
import { compareTexts } from '@/shared/utils/compareTexts'
import { type RateTerms, rateOn } from './payRates'
import { isSettledDay } from './settledDays'
import type { ComputedEntry } from './types'

/** What one day has of a sum that was agreed for all of them. */
export const lumpSumShare = ({ sum, days }: Pick<LumpSum, 'sum' | 'days'>): number =>
  roundMoney(sum / (days || 1))

const isShareOf = (lumpSum: LumpSum, { amount, type = 'daily' }: RateTerms) =>
  amount === lumpSumShare(lumpSum) && type === 'daily'

/**
 * The lump sum that a timesheet pays. Whoever gives all of its days another rate has ended that, also where an older
 * version did so, which knows the rate alone.
 */
export function lumpSumOf({ lumpSum, rate = {}, earlierRates = [] }: TimesheetProject): LumpSum | undefined {
  return lumpSum && [rate, ...earlierRates].some((terms) => isShareOf(lumpSum, terms)) ? lumpSum : undefined
}

/** The lump sum that pays a day: those that come after it was agreed otherwise have a rate of their own. */
export function lumpSumOn(sheet: TimesheetProject, date: string): LumpSum | undefined {
  const { lumpSum } = sheet
  return lumpSum && isShareOf(lumpSum, rateOn(sheet, date)) ? lumpSum : undefined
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
  const shared = new Set(days.filter(({ date }) => lumpSumOn(sheet, date)))
  const settled = new Set([...shared].filter((day) => isSettledDay(day, sheet)))
  let left = roundMoney(lumpSum.sum - [...settled].reduce((sum, day) => sum + ownPayOf(day), 0))
  const amounts = new Map<ComputedEntry, number>()
  const paid = [...shared].filter(isPaidDay).toSorted((one, other) => compareTexts(one.date, other.date))
  for (const [index, day] of paid.entries()) {
    if (settled.has(day)) continue
    const isLast = index + 1 >= lumpSum.days || day.date >= lumpSum.lastDay
    const amount = Math.max(0, isLast ? left : Math.min(share, left))
    left = roundMoney(left - amount)
    amounts.set(day, amount)
  }
  return days.map((day) =>
    shared.has(day) && !settled.has(day) ? withShare(day, amounts.get(day) ?? 0) : day,
  )
}

/** What nobody has earned so far of a lump sum, and the last day that could take it; null where nothing is left. */
export function restOfLumpSum(
  days: readonly ComputedEntry[],
  sheet: TimesheetProject,
): { amount: number; last: ComputedEntry; isSettled: boolean } | null {
  const lumpSum = lumpSumOf(sheet)
  const shared = days.filter(({ date }) => lumpSumOn(sheet, date))
  const last = shared
    .filter(isPaidDay)
    .reduce<ComputedEntry | null>((latest, day) => (latest && latest.date > day.date ? latest : day), null)
  if (!lumpSum || !last) return null
  const amount = roundMoney(lumpSum.sum - shared.reduce((sum, day) => sum + ownPayOf(day), 0))
  return amount > 0 ? { amount, last, isSettled: isSettledDay(last, sheet) } : null
}
