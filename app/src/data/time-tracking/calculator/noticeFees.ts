import type { NoticeFeeTier } from '@/data/records/contracts'
import { readFigure } from '../rateRules'

/** The days of notice that each window stands for. */
export const noticeWindows = { sameDay: 0, oneDay: 1, threeDays: 3, sevenDays: 7, fourteenDays: 14 }

export type NoticeWindow = keyof typeof noticeWindows
export type NoticeFees = Record<NoticeWindow, number>

/**
 * Variable steps of a cancellation fee as the fixed windows that people compare; null where none of them fits. What
 * nobody agreed on costs nothing.
 */
export function mapNoticeFeeTiers(tiers: readonly NoticeFeeTier[] | null | undefined): NoticeFees | null {
  let isMatched = false
  const fees = Object.entries(noticeWindows).map(([window, days]) => {
    const tier = (tiers ?? []).find(({ minDays, maxDays }) => {
      const last = maxDays === null || maxDays === undefined ? Number.POSITIVE_INFINITY : readFigure(maxDays)
      const first = readFigure(minDays)
      return first !== null && last !== null && first <= days && days <= last
    })
    if (!tier) return [window, 0]
    isMatched = true
    return [window, Math.min(200, readFigure(tier.feePercent) ?? 0)]
  })
  return isMatched ? (Object.fromEntries(fees) as NoticeFees) : null
}
