import { roundMoney } from '@common/money'
import type { Expense } from '@/data/records/expenses'
import { isEqual } from '@/shared/utils/difference'
import { isNumber } from '@/shared/utils/plain'
import { withFields } from '@/shared/utils/shape'

export const isEuro = ({ currencyOriginal = 'EUR' }: Pick<Expense, 'currencyOriginal'>) =>
  currencyOriginal === 'EUR'

/**
 * `fxRate` is the euros that one unit of the original currency is worth. Until somebody has given that of another
 * currency, nobody knows the amounts in euros.
 */
export function computeEurAmounts({
  amountOriginal,
  taxAmountOriginal,
  ...given
}: Pick<Expense, 'amountOriginal' | 'fxRate' | 'taxAmountOriginal' | 'currencyOriginal'>) {
  const fxRate = given.fxRate ?? (isEuro(given) ? 1 : undefined)
  if (fxRate === undefined) return {}
  return {
    ...(isNumber(amountOriginal) && { amountEur: roundMoney(amountOriginal * fxRate) }),
    ...(isNumber(taxAmountOriginal) && { taxAmountEur: roundMoney(taxAmountOriginal * fxRate) }),
  }
}

/** The net amount and the tax within a gross one; nothing where a number is missing. */
export function splitGrossByTaxRate(amountOriginal: unknown, taxRate: unknown) {
  if (!isNumber(amountOriginal) || !isNumber(taxRate)) return {}
  const amountNetOriginal = roundMoney(amountOriginal / (1 + taxRate / 100))
  return { amountNetOriginal, taxAmountOriginal: roundMoney(amountOriginal - amountNetOriginal) }
}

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
  const taxAmountOriginal = roundMoney((taxLines ?? []).reduce((sum, { taxAmount }) => sum + taxAmount, 0))
  const split = taxLines?.length
    ? { taxAmountOriginal, amountNetOriginal: roundMoney((amountOriginal ?? 0) - taxAmountOriginal) }
    : splitGrossByTaxRate(amountOriginal, taxRate)
  return withFields(merged, { ...split, ...computeEurAmounts({ ...merged, ...split }) })
}
