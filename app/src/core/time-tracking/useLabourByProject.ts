import { roundMoney } from '@common/money'
import { useMemo } from 'react'
import { aggregateLabourByMonth } from '@/data/analytics'
import { useCurrentUid } from '@/data/auth'
import { customAgreements } from '@/data/records/customAgreements'
import type { Expense } from '@/data/records/expenses'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { getUserCurrency } from '@/shared/utils/currency'
import type { Project } from '@/types'
import { getProjectAccess, hasHandIns, noteHandIns } from '../collab'
import { useQuery } from '../query'
import { useRecords } from '../records'
import { useIsCovered } from './coveredWeeks'

/**
 * The user's own work is no cost from outside. In projects of others that is all that they log: it earns them money, also
 * where the crew doesn't name their account.
 */
export const isOwnWork = ({ id, crew = [], temporaryCrew = [] }: Project, uid: string | null | undefined) =>
  !getProjectAccess(id).isOwner ||
  [...crew, ...temporaryCrew].some(
    (member) => member.ownLabour || (uid && (member.uid === uid || member.linked_user_id === uid)),
  )

type Amounts = Readonly<Record<string, number>>

export interface LabourOfMonth {
  projectId: string
  /** "YYYY-MM" */
  month: string
  earnings: number
}

/**
 * What work has cost on each project: by timesheets here, and by weeks that crew handed in, reviewed or not. Trips among the
 * `expenses` of the projects have their meals.
 */
export function useLabourByProject(projects: readonly Project[], expenses: readonly Expense[]) {
  const uid = useCurrentUid()
  const sheets = useRecords(timesheetProjects)
  const entries = useRecords(timeEntries)
  const agreements = useRecords(customAgreements)
  const { data: weeks, isError } = useQuery<readonly ProjectTimesheet[]>({
    queryKey: ['time-costs', 'owner', uid],
    queryFn: async () =>
      noteHandIns(await (await loadTimeCosts()).getTimeCostsForOwner({ includePending: true })),
    enabled: uid !== null,
  })
  const isCovered = useIsCovered()
  return useMemo(() => {
    const costs: Record<string, number> = {}
    const own: Record<string, number> = {}
    const months: LabourOfMonth[] = []
    for (const project of projects) {
      const { id: projectId } = project
      const { totalEarnings, byMonth } = aggregateLabourByMonth(
        sheets,
        entries,
        [projectId],
        agreements,
        expenses,
      )
      if (!totalEarnings) continue
      const isOwn = isOwnWork(project, uid)
      ;(isOwn ? own : costs)[projectId] = totalEarnings
      if (!isOwn) months.push(...byMonth.map(({ month, earnings }) => ({ projectId, month, earnings })))
    }
    for (const week of weeks ?? []) {
      const { project_id: projectId, summary, entries: days } = week
      if (summary.currency !== getUserCurrency() || isCovered(week)) continue
      costs[projectId] = roundMoney((costs[projectId] ?? 0) + summary.earnings)
      // Pay counts by its days: a week may begin in one month and end in the next.
      months.push(...days.map(({ date, earnings }) => ({ projectId, month: date.slice(0, 7), earnings })))
    }
    return {
      timeCostsByProject: costs as Amounts,
      /** The same by month, without the user's own work. */
      labourByMonth: months as readonly LabourOfMonth[],
      ownLabourByProject: own as Amounts,
      labourStatus: isError && hasHandIns() ? ('failed' as const) : ('ok' as const),
    }
  }, [projects, sheets, entries, agreements, expenses, weeks, isCovered, uid, isError])
}
