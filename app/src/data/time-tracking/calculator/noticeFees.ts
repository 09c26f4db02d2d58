import { readFigure } from '../rateRules'

export interface NoticeFeeTier {
  minDays: number
  /** Open where it is missing. */
  maxDays?: number | null
  /** In percent of what was agreed. */
  feePercent: number
}

/** How many days of notice each window stands for, and what it costs where nobody says so. */
const windows = {
  sameDay: { days: 0, percent: 100 },
  oneDay: { days: 1, percent: 100 },
  threeDays: { days: 3, percent: 75 },
  sevenDays: { days: 7, percent: 50 },
  fourteenDays: { days: 14, percent: 25 },
}

export type NoticeFees = Record<keyof typeof windows, number>

/** Variable steps of a cancellation fee as the fixed windows that exports show; null where none of them fits. */
export function mapNoticeFeeTiers(tiers: readonly NoticeFeeTier[] | null | undefined): NoticeFees | null {
  let isMatched = false
  const fees = Object.entries(windows).map(([window, { days, percent }]) => {
    const tier = (tiers ?? []).find(({ minDays, maxDays }) => {
      const last = maxDays === null || maxDays === undefined ? Number.POSITIVE_INFINITY : readFigure(maxDays)
      const first = readFigure(minDays)
      return first !== null && last !== null && first <= days && days <= last
    })
    if (!tier) return [window, percent]
    isMatched = true
    return [window, Math.min(200, readFigure(tier.feePercent) ?? 0)]
  })
  return isMatched ? (Object.fromEntries(fees) as NoticeFees) : null
}
