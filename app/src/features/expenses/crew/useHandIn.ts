/*
 * Moves an expense on somebody else's project to its next status, and turns each outcome into a
 * toast and a boolean. A refusal can arrive in two ways, as a plain false or as an error with a
 * code, and both end in the same return value. Callers therefore need no catch of their own.
 */
import { useState } from 'react'
import { moveHandedIn } from '@/core/expenses'
import { expenseStatusName } from '@/data/billing'
import { SubmittedExpenseError } from '@/data/billing/services/submittedExpenses'
import type { Expense, ExpenseStatus } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'

/** Takes a cost on somebody else's project further, and says how that went. Answers whether it did. */
export function useHandIn() {
  const { t, locale } = useTranslation()
  const [isAsking, setIsAsking] = useState(false)
  const answered = t(
    'expenses.crew.answered',
    'The owner of the project has answered meanwhile. Look at it again.',
  )
  // Keyed by the code of a SubmittedExpenseError. Three codes share one text, since for the person
  // they mean the same: look at the cost again.
  const reasons: Readonly<Record<string, string>> = {
    no_member: t('expenses.crew.noMember', 'You are no longer part of this project. Choose another one.'),
    expense_has_changed: answered,
    expense_is_approved: answered,
    no_such_step: answered,
  }
  const askOwner = async (expense: Expense, status: ExpenseStatus): Promise<boolean> => {
    const tell = (type: 'success' | 'error', message: string) =>
      showToast({ type, message, topic: 'hand-in-expense' })
    setIsAsking(true)
    try {
      const isDone = await moveHandedIn(expense, status)
      if (isDone)
        tell('success', [expense.vendor, expenseStatusName(status, locale)].filter(Boolean).join(': '))
      else tell('error', answered)
      return isDone
    } catch (error) {
      // Other errors get '', which has no entry in reasons and so falls through to the general
      // message about the connection.
      const code = error instanceof SubmittedExpenseError ? error.code : ''
      reportWarn({ message: 'A cost did not reach the owner of its project', error, source: 'useHandIn' })
      tell(
        'error',
        reasons[code] ??
          t('expenses.crew.failed', 'That didn’t reach the server. Check your connection, and try again.'),
      )
      return false
    } finally {
      setIsAsking(false)
    }
  }
  return { askOwner, isAsking }
}
