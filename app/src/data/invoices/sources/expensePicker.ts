/*
 * Narrows expenses by project, date range and search text in a single predicate, then sorts what
 * passes by date, with undated ones last.
 */
import type { Expense } from '@/data/records/expenses'
import { isRecord } from '@/shared/utils/plain'

interface ExpenseFilter {
  search?: string
  projectId?: string | null
  /** The first and the last day count, too. */
  fromDate?: string
  toDate?: string
}

/** The expenses that somebody may bill on, the newest first. */
export function filterExpensesForPicker(
  expenses: readonly Expense[],
  { search = '', projectId, fromDate, toDate }: ExpenseFilter = {},
): Expense[] {
  const wanted = search.trim().toLowerCase()
  const isFitting = (expense: Expense) => {
    if (!isRecord(expense) || expense.deleted) return false
    const { linkedProjectId, occurredAt = '', vendor, description, receiptNumber } = expense
    if (projectId && linkedProjectId !== projectId) return false
    if (fromDate && !(occurredAt >= fromDate)) return false
    // An empty date compares below any bound, so without its own check an undated expense would
    // pass here.
    if (toDate && !(occurredAt && occurredAt <= toDate)) return false
    // Missing fields join as empty text, and an empty search matches every expense.
    return [vendor, description, receiptNumber].join(' ').toLowerCase().includes(wanted)
  }
  // Filtering makes a new array, so the sort leaves the caller's list as it was.
  return expenses
    .filter(isFitting)
    .sort((one, other) => (other.occurredAt ?? '').localeCompare(one.occurredAt ?? ''))
}
