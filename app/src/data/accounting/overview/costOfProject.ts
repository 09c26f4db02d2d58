import { roundMoney } from '@common/money'
import { costIn, costInEuros, keptOfBill } from '@/data/billing'
import type { VatStatus } from '@/data/companies'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import { expenseCosts, isInvestment, isVatPayment } from '../events'

interface CostTerms {
  expenseCategories?: readonly ExpenseCategory[] | undefined
  /** A small business gets no VAT back, so it is part of its costs. */
  isKleinunternehmer?: boolean | undefined
  vatChanges?: VatStatus['vatChanges']
  country?: VatStatus['country']
  /** The same by the company of each receipt, where these are of several: one answer for each. */
  vatStatusOf?: ((expense: Expense) => VatStatus) | undefined
  /** The money in which the answer is. Books are in euros; a budget may be in another one. */
  currency?: string | undefined
}

/**
 * Reads what an expense costs a project, net and less what was kept for paying early. Assets cost it their depreciation
 * alone, and VAT is nobody's cost.
 */
export function createCostReader({
  expenseCategories = [],
  isKleinunternehmer,
  vatChanges,
  country,
  vatStatusOf,
  currency = 'EUR',
}: CostTerms) {
  const ofAll: VatStatus = { isSmallBusiness: isKleinunternehmer, vatChanges, country }
  const readers = new Map<VatStatus, ReturnType<typeof expenseCosts>>()
  const readerFor = (expense: Expense) => {
    const status = vatStatusOf?.(expense) ?? ofAll
    const reader = readers.get(status) ?? expenseCosts({ expenseCategories, ...status })
    readers.set(status, reader)
    return reader
  }
  return (expense: Expense): number => {
    if (isInvestment(expense)) return 0
    const total = costIn(currency, expense)
    const taxAmountEur = currency === 'EUR' ? expense.taxAmountEur : expense.taxAmountOriginal
    const costs = readerFor(expense)({ ...expense, amountEur: total, taxAmountEur })
    if (!total || costs.some(isVatPayment)) return 0
    const net = costs.reduce((sum, cost) => sum + cost.net, 0)
    return roundMoney(net * (1 - keptOfBill(expense) / (costInEuros(expense) || total)))
  }
}
