import { mealsOnDays } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { entriesOfProject } from '@/data/time-tracking'
import { getRecords } from '../records'
import { ownerToAskOf } from './editExpenses'

/** The meals of a trip that the owner of its project pays with the weeks of one's timesheet. */
export function mealsInWeeks(
  expense: Expense,
  sheets = getRecords(timesheetProjects),
  days = getRecords(timeEntries),
): number {
  const { kind, linkedProjectId } = expense
  if (kind !== 'travel' || !linkedProjectId || !ownerToAskOf(expense)) return 0
  return mealsOnDays(expense, entriesOfProject(linkedProjectId, sheets, days))
}
