import { roundMoney } from '@common/money'
import { useMemo } from 'react'
import { aggregateLabourByMonth } from '@/data/analytics'
import { useCurrentUid } from '@/data/auth'
import { customAgreements } from '@/data/records/customAgreements'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { getUserCurrency } from '@/shared/utils/currency'
import type { Project } from '@/types'
import { useQuery } from '../query'
import { useRecords } from '../records'
import { useIsCovered } from './coveredWeeks'

/** The user's own work is no cost from outside. */
export const isOwnWork = ({ crew = [], temporaryCrew = [] }: Project, uid: string | null | undefined) =>
  [...crew, ...temporaryCrew].some(
    (member) => member.ownLabour || (uid && (member.uid === uid || member.linked_user_id === uid)),
  )

type Amounts = Readonly<Record<string, number>>

/** What work has cost on each project: by timesheets here, and by weeks that crew handed in, reviewed or not. */
export function useLabourByProject(projects: readonly Project[]) {
  const uid = useCurrentUid()
  const sheets = useRecords(timesheetProjects)
  const entries = useRecords(timeEntries)
  const agreements = useRecords(customAgreements)
  const { data: weeks, isError } = useQuery<ProjectTimesheet[]>({
    queryKey: ['time-costs', 'owner', uid],
    queryFn: async () => (await loadTimeCosts()).getTimeCostsForOwner({ includePending: true }),
    enabled: uid !== null,
  })
  const isCovered = useIsCovered()
  return useMemo(() => {
    const costs: Record<string, number> = {}
    const own: Record<string, number> = {}
    for (const project of projects) {
      const { totalEarnings } = aggregateLabourByMonth(sheets, entries, [project.id], agreements)
      if (totalEarnings) (isOwnWork(project, uid) ? own : costs)[project.id] = totalEarnings
    }
    for (const week of weeks ?? []) {
      const { project_id: id, summary } = week
      if (summary.currency === getUserCurrency() && !isCovered(week))
        costs[id] = roundMoney((costs[id] ?? 0) + summary.earnings)
    }
    return {
      timeCostsByProject: costs as Amounts,
      ownLabourByProject: own as Amounts,
      labourStatus: isError ? ('failed' as const) : ('ok' as const),
    }
  }, [projects, sheets, entries, agreements, weeks, isCovered, uid, isError])
}
