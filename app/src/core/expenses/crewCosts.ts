import { useCallback, useMemo } from 'react'
import { getCurrentUid, isMine, useCurrentUid } from '@/data/auth'
import { fromCrew, type SubmittedExpense } from '@/data/billing'
import { loadSubmittedExpenses } from '@/data/billing/services/submittedExpenses'
import type { Expense, ExpenseStatus } from '@/data/records/expenses'
import { noteHandIns } from '../collab'
import { useUserLabels } from '../contacts/userLabels'
import { queryClient, useQuery } from '../query'

const keyOf = (uid: string | null | undefined) => ['crew-costs', uid ?? '']

/** A cost that somebody else had for a project of this person. */
export interface CrewCost {
  expense: Expense
  row: SubmittedExpense
}

/** Whether an expense is somebody else's, on a project of this person. */
export const isCrewCost = ({ uid, projectOwnerUid }: Expense): boolean =>
  !!projectOwnerUid && isMine(projectOwnerUid) && uid !== projectOwnerUid

const none: readonly SubmittedExpense[] = []

/** Asks the server again for what crew have handed in. */
export const refreshCrewCosts = () => queryClient.invalidateQueries(keyOf(getCurrentUid()))

/**
 * What crew have handed in on projects of this person, also on those that are no longer shared. They are in no books but
 * those of whoever had them.
 */
export function useCrewCosts() {
  const uid = useCurrentUid()
  const { data, isLoading } = useQuery({
    queryKey: keyOf(uid),
    queryFn: async () => noteHandIns(await (await loadSubmittedExpenses()).listReceived(uid ?? '')),
    enabled: !!uid,
  })
  const rows = useMemo(() => data?.filter(({ status }) => status !== 'draft') ?? none, [data])
  const costs = useMemo(() => rows.map((row) => ({ expense: fromCrew(row), row })), [rows])
  return { costs, isLoading }
}

/** Names the people who handed in these costs. */
export function useCrewNames(costs: readonly CrewCost[]) {
  const labelOf = useUserLabels(costs.flatMap(({ row }) => (row.crew_name ? [] : row.crew_uid)))
  return useCallback(({ row }: CrewCost): string => row.crew_name || labelOf(row.crew_uid).name, [labelOf])
}

/** Own expenses, and what others were promised for projects of this person: for one of them, or for all. */
export function useProjectCosts(own: readonly Expense[], projectId?: string): readonly Expense[] {
  const { costs } = useCrewCosts()
  return useMemo(() => {
    const agreed = costs
      .map(({ expense }) => expense)
      .filter(({ status }) => status !== 'submitted')
      .filter(({ linkedProjectId }) => projectId === undefined || linkedProjectId === projectId)
    return agreed.length ? [...own, ...agreed] : own
  }, [costs, own, projectId])
}

/** Fails where the cost has changed since it was read; the new one is then on its way. */
export async function answerCrewCost({ row }: CrewCost, status: ExpenseStatus): Promise<void> {
  try {
    await (await loadSubmittedExpenses()).move(row, status as SubmittedExpense['status'])
  } finally {
    await refreshCrewCosts()
  }
}
