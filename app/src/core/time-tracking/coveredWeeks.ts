import { useCallback, useMemo } from 'react'
import { plainName } from '@/data/contacts'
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

/** The approved weeks for which a receipt may be: those of whoever wrote it, which no other receipt stands for. */
export function useWeeksOfReceipt(expense: Expense): readonly ProjectTimesheet[] {
  const { id, vendor, vendorContactId, linkedProjectId } = expense
  const { weeks } = useHandedInWeeks(linkedProjectId ?? '')
  const all = useLoaded(expenses)
  const contacts = useAddressBook()
  const isFrom = useCallback(
    ({ crew_uid, summary }: ProjectTimesheet) => {
      const contact = vendorContactId ? contacts.find(vendorContactId) : undefined
      const name = plainName(vendor || contact?.name)
      return contact?.linked_user_id === crew_uid || (name !== '' && name === plainName(summary.crewName))
    },
    [contacts, vendor, vendorContactId],
  )
  return useMemo(() => {
    const isCovered = coveredBy(all.filter((other) => other.id !== id))
    return (weeks ?? [])
      .filter((week) => week.status === 'approved' && isFrom(week) && !isCovered(week))
      .toSorted((one, other) => (one.week_start < other.week_start ? -1 : 1))
  }, [all, id, weeks, isFrom])
}
