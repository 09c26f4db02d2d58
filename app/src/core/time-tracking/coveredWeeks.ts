import { useCallback, useMemo } from 'react'
import { areNamesFitting } from '@/data/contacts'
import { type Expense, expenses } from '@/data/records/expenses'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { useAddressBook } from '../contacts'
import { useLoaded } from '../records'
import { useHandedInWeeks } from './useHandedInWeeks'

type Week = Pick<ProjectTimesheet, 'id' | 'project_id'>

const coveredBy = (all: readonly Expense[]) => {
  const covered = new Set(
    all.flatMap(({ coveredWeeks = [], linkedProjectId, deleted }) =>
      deleted ? [] : coveredWeeks.map((week) => `${linkedProjectId} ${week}`),
    ),
  )
  return ({ project_id, id }: Week) => covered.has(`${project_id} ${id}`)
}

/** Whether the fee of a handed-in week has come as a receipt, which counts in its place. */
export function useIsCovered(): (week: Week) => boolean {
  const all = useLoaded(expenses)
  return useMemo(() => coveredBy(all), [all])
}

/** The receipts that stand for a week. Whoever corrects it later may have more to get than they say. */
export function useReceiptsFor({ project_id, id }: Week): readonly Expense[] {
  const all = useLoaded(expenses)
  return useMemo(
    () => all.filter((expense) => coveredBy([expense])({ project_id, id })),
    [all, project_id, id],
  )
}

/** Whether the person who handed in a week may have written a receipt. Bills often add a trade to a name. */
function useIsFrom() {
  const contacts = useAddressBook()
  return useCallback(
    ({ vendor, vendorContactId }: Expense, { crew_uid, summary }: ProjectTimesheet) => {
      const contact = vendorContactId ? contacts.find(vendorContactId) : undefined
      const isTheirs = (name: string | undefined) =>
        !!name?.trim() && !!summary.crewName?.trim() && areNamesFitting(name, summary.crewName)
      return contact?.linked_user_id === crew_uid || isTheirs(vendor) || isTheirs(contact?.name)
    },
    [contacts],
  )
}

/**
 * The receipts that may be the fee of a week: those of whoever handed it in, unless somebody has said that one is for
 * something else. A receipt can stand for several weeks.
 */
export function useReceiptsOfWeek(week: ProjectTimesheet): readonly Expense[] {
  const all = useLoaded(expenses)
  const isFrom = useIsFrom()
  return useMemo(() => {
    if (coveredBy(all)(week)) return []
    return all.filter(
      (expense) =>
        !expense.deleted &&
        expense.linkedProjectId === week.project_id &&
        expense.coveredWeeks?.length !== 0 &&
        isFrom(expense, week),
    )
  }, [all, week, isFrom])
}

/** The approved weeks for which a receipt may be: those of whoever wrote it, which no other receipt stands for. */
export function useWeeksOfReceipt(expense: Expense): readonly ProjectTimesheet[] {
  const { weeks } = useHandedInWeeks(expense.linkedProjectId ?? '')
  const all = useLoaded(expenses)
  const isFrom = useIsFrom()
  return useMemo(() => {
    const isCovered = coveredBy(all.filter((other) => other.id !== expense.id))
    return (weeks ?? [])
      .filter((week) => week.status === 'approved' && isFrom(expense, week) && !isCovered(week))
      .toSorted((one, other) => (one.week_start < other.week_start ? -1 : 1))
  }, [all, expense, weeks, isFrom])
}
