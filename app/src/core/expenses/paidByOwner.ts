import { mealsOnDays } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import { sharedProjects } from '@/data/records/sharedProjects'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { entriesOfProject } from '@/data/time-tracking'
import { getRecord, getRecords } from '../records'

/** Whose project it is, where somebody else has shared it with this person. */
export function otherOwnerOf(projectId: string | null | undefined): string | undefined {
  const shared = projectId ? getRecord(sharedProjects, projectId) : undefined
  return shared && !shared.isLeft && shared.role !== 'owner' ? shared.ownerUid : undefined
}

/** The meals of a trip that the owner of its project pays with the weeks of one's timesheet. */
export function mealsInWeeks(
  expense: Expense,
  sheets = getRecords(timesheetProjects),
  days = getRecords(timeEntries),
): number {
  const { kind, linkedProjectId } = expense
  if (kind !== 'travel' || !linkedProjectId || !otherOwnerOf(linkedProjectId)) return 0
  return mealsOnDays(expense, entriesOfProject(linkedProjectId, sheets, days))
}
