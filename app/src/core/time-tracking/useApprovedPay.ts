import { roundMoney } from '@common/money'
import { useMemo } from 'react'
import { getUserCurrency } from '@/shared/utils/currency'
import { useHandedInWeeks } from './useHandedInWeeks'

/** What the approved weeks of a shared project's crew pay, all in all and by month; other currencies aside. */
export function useApprovedPay(projectId: string) {
  const { weeks } = useHandedInWeeks(projectId)
  return useMemo(() => {
    const byMonth = (weeks ?? [])
      .filter(({ status, summary }) => status === 'approved' && summary.currency === getUserCurrency())
      .map(({ week_start, summary }) => ({
        month: week_start.slice(0, 7),
        earnings: summary.earnings ?? 0,
      }))
    return { total: roundMoney(byMonth.reduce((sum, { earnings }) => sum + earnings, 0)), byMonth }
  }, [weeks])
}
