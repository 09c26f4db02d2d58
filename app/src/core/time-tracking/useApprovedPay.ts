import { roundMoney } from '@common/money'
import { useMemo } from 'react'
import { getUserCurrency } from '@/shared/utils/currency'
import { useIsCovered } from './coveredWeeks'
import { useHandedInWeeks } from './useHandedInWeeks'

/** What the approved weeks of a shared project's crew pay, all in all and by month; other currencies aside. With those under review, if wanted. */
export function useApprovedPay(projectId: string, { includePending = false } = {}) {
  const { weeks } = useHandedInWeeks(projectId)
  const isCovered = useIsCovered()
  return useMemo(() => {
    const paid = (weeks ?? [])
      .filter(({ status }) => status === 'approved' || (includePending && status === 'submitted'))
      .filter((week) => !isCovered(week))
    const isOwn = ({ summary }: (typeof paid)[number]) => summary.currency === getUserCurrency()
    // Pay counts by its days: a week may begin in one month and end in the next.
    const days = paid.filter(isOwn).flatMap(({ entries }) => entries)
    return {
      total: roundMoney(days.reduce((sum, { earnings }) => sum + earnings, 0)),
      byMonth: days.map(({ date, earnings }) => ({ month: date.slice(0, 7), earnings })),
      // Older versions handed in the sums of a day alone.
      days: days.flatMap(({ figures }) => figures ?? []),
      /** Pay in other money, which no sum here has. */
      elsewhere: paid
        .filter((week) => !isOwn(week))
        .map(({ summary: { earnings, currency } }) => ({ amount: earnings, currency })),
    }
  }, [weeks, isCovered, includePending])
}
