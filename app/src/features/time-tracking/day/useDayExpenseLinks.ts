import { roundMoney } from '@common/money'
import { actorOn } from '@/core/expenses'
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
      const expense = expenses.find((one) => one.id === id)
      const context = { currentUid: expense ? actorOn(expense) : currentUid }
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
