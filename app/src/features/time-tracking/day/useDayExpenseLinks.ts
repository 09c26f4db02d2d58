import { roundMoney } from '@common/money'
import { isMine } from '@/data/auth'
import { ExpenseValidationError, updateExpense } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import type { TimeEntry } from '@/data/records/timeEntries'

interface DayExpenses {
  entry: Pick<TimeEntry, 'id'> | null | undefined
  expenses: readonly Expense[]
  setExpenses?: (expenses: Expense[]) => void
  currentUid: string
  /** Called with the reason why a link was refused. */
  onError: (reason: string) => void
}

/** The receipts that belong to a day, and those that could. */
export function useDayExpenseLinks({ entry, expenses, setExpenses, currentUid, onError }: DayExpenses) {
  const live = expenses.filter(({ deleted }) => !deleted)
  const isLinked = ({ linkedTimeEntryId }: Expense) => !!entry && linkedTimeEntryId === entry.id
  const linked = live.filter(isLinked)
  const write = (id: string, linkedTimeEntryId: string | undefined) => {
    if (!id || !setExpenses) return
    try {
      const owner = expenses.find((expense) => expense.id === id)?.uid
      // What somebody wrote down before they signed in is theirs too.
      const context = { currentUid: owner && isMine(owner) ? owner : currentUid }
      setExpenses(updateExpense(expenses, id, { linkedTimeEntryId }, context))
    } catch (error) {
      if (error instanceof ExpenseValidationError) onError(error.reason)
      else onError(error instanceof Error && error.message ? error.message : 'error')
    }
  }
  return {
    linked,
    linkableExpenses: live.filter((expense) => !isLinked(expense)),
    subtotalEur: roundMoney(linked.reduce((sum, { amountEur }) => sum + (Number(amountEur) || 0), 0)),
    link: (id: string) => entry && write(id, entry.id),
    unlink: (id: string) => write(id, undefined),
  }
}
