import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import { inputTaxOf } from '../expenses/inputTax'

const depreciation = '0440'
const lowValue = '0670'
const pool = '0675'

/** The most that something may cost, net, to count in its first year as a whole. */
const mostAtOnce = 800

type Bought = Pick<ExpenseCategory, 'code' | 'ustvaKey'> | undefined

/**
 * Whether a category is for things that are bought to stay. It names no VAT since depreciation has none; the receipt of
 * such a thing has.
 */
export const isForPurchases = (category: Bought): boolean =>
  [depreciation, lowValue, pool].includes(category?.code ?? '')

const meals = ['6673', '6820', '6822']

/** Whether a category is for meals: food and drinks have rates of their own, so that none is the usual one. */
export const isForMeals = (category: Bought): boolean => meals.includes(category?.code ?? '')

/**
 * Where the VAT of a receipt is declared. A category without a word on it is declared like most; null says that there is
 * none to get back.
 */
export const inputTaxKeyOf = (category: Bought): string | null =>
  category?.ustvaKey === undefined || (category.ustvaKey === null && isForPurchases(category))
    ? '66'
    : category.ustvaKey

/** Whether an expense has bought something whose price counts over the years, but stands in no list of such things. */
export function lacksAsset(expense: Expense, category: Bought): boolean {
  const { autoSource, linkedOwnedGearId, linkedAssetId, amountEur = 0 } = expense
  if (autoSource === 'afa' || linkedOwnedGearId || linkedAssetId) return false
  return (
    category?.code === depreciation ||
    (category?.code === lowValue && amountEur - inputTaxOf(expense) > mostAtOnce)
  )
}
