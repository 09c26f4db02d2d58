import { roundMoney } from '@common/money'
import type { Expense } from '@/data/records/expenses'
import { isEqual } from '@/shared/utils/difference'
import { isNumber } from '@/shared/utils/plain'
import { withFields } from '@/shared/utils/shape'
import { computeEurAmounts, splitGrossByTaxRate } from './expenseAmounts'
import { taxedBesideTip } from './taxFields'

const entered = ['amountOriginal', 'currencyOriginal', 'fxRate', 'taxRate', 'taxLines'] as const
/** What follows from the fields that somebody enters. */
export const reckonedFields = [
  'amountNetOriginal',
  'taxAmountOriginal',
  'amountEur',
  'taxAmountEur',
] as const satisfies (keyof Expense)[]

/** A draft after a merge. Where one side had the same entries, its sums are right: somebody may have typed the tax. */
export function recountExpense(merged: Expense, sides: readonly Expense[]): Expense {
  if ((merged.status ?? 'draft') !== 'draft') return merged
  const alike = sides.filter((side) => entered.every((field) => isEqual(side[field], merged[field])))
  if (sides.length > 0 && alike.length === sides.length) return merged
  const [right] = alike
  if (right)
    return withFields(merged, Object.fromEntries(reckonedFields.map((field) => [field, right[field]])))
  const { amountOriginal, taxRate, taxLines } = merged
  // One side has chosen a single rate, while the other had several and has changed them: they no longer add up.
  if (taxLines?.length && isNumber(taxRate)) {
    const taxed = withFields(merged, taxedBesideTip(merged, amountOriginal, taxRate))
    return withFields(taxed, computeEurAmounts(taxed))
  }
  const taxAmountOriginal = roundMoney((taxLines ?? []).reduce((sum, { taxAmount }) => sum + taxAmount, 0))
  const split = taxLines?.length
    ? { taxAmountOriginal, amountNetOriginal: roundMoney((amountOriginal ?? 0) - taxAmountOriginal) }
    : splitGrossByTaxRate(amountOriginal, taxRate)
  return withFields(merged, { ...split, ...computeEurAmounts({ ...merged, ...split }) })
}
