import { useEffect } from 'react'
import { useCompanies, useIssuer } from '@/core/companies'
import { createExpense, editExpense } from '@/core/expenses'
import { getRecord, inOneStep, openHistory, useRecord } from '@/core/records'
import { type ExpenseSeed, onlyRateOf, taxedBesideTip } from '@/data/billing'
import { type Expense, expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'

/**
 * An expense as its page edits it: each change is kept at once, so a page that dies loses nothing. A new one begins with
 * its first change.
 */
export function useExpenseModel(id: string, given: ExpenseSeed = {}) {
  const { t } = useTranslation()
  const stored = useRecord(expenses, id)
  const { currency: currencyOriginal } = useIssuer()
  const { activeCompanyId } = useCompanies()
  const seed: ExpenseSeed = {
    currencyOriginal,
    ...(activeCompanyId && { companyId: activeCompanyId }),
    ...given,
  }
  const begun: Expense = { id, kind: 'manual', status: 'draft', ...seed }
  const expense = stored ?? begun
  const isDraft = (expense.status ?? 'draft') === 'draft'
  const history = `expense ${id}`
  useEffect(() => {
    openHistory(history)
    return () => openHistory(null)
  }, [history])

  const set = (updates: Partial<Expense>) => {
    // Apart from its first letter, or undoing a word would leave that.
    if (!getRecord(expenses, id)) createExpense(seed, id)
    const [field = ''] = Object.keys(updates)
    const description = t('expenses.edited', 'Edit expense')
    inOneStep(() => editExpense(id, updates), { description, history, field })
  }
  const setTotal = (amountOriginal: number | undefined, taxRate = onlyRateOf(expense)) =>
    set({ amountOriginal, ...taxedBesideTip(expense, amountOriginal, taxRate) })

  return {
    expense,
    isStored: stored !== undefined,
    isDraft,
    /** Whose undo steps the page's edits are. */
    history,
    set,
    setTotal,
    setTaxRate: (taxRate: number) => setTotal(expense.amountOriginal, taxRate),
    /** Stores the expense, before something that belongs to it is added. */
    ensure: () => {
      if (!getRecord(expenses, id)) createExpense(seed, id)
    },
  }
}

export type ExpenseModel = ReturnType<typeof useExpenseModel>
