import { roundMoney } from '@common/money'
import type { Expense, ExpenseTaxLine } from '@/data/records/expenses'
import { isNumber } from '@/shared/utils/plain'
import { splitGrossByTaxRate } from './expenseAmounts'

/** The line of a tip that somebody has added to the total: it bears no VAT. */
export const isTip = ({ id }: ExpenseTaxLine) => id === 'tip'

/** What an expense says of its VAT where it has several rates. */
export function taxFieldsOf(gross: number, taxLines: ExpenseTaxLine[]): Partial<Expense> {
  const taxAmountOriginal = roundMoney(taxLines.reduce((sum, { taxAmount }) => sum + taxAmount, 0))
  return {
    taxLines,
    taxRate: undefined,
    taxAmountOriginal,
    amountNetOriginal: roundMoney(gross - taxAmountOriginal),
  }
}

/** What changes in an expense whose VAT is now that of one rate. */
export const taxedAt = (
  { amountOriginal }: Pick<Expense, 'amountOriginal'>,
  taxRate: number | undefined,
): Partial<Expense> => ({
  taxRate,
  taxLines: undefined,
  ...splitGrossByTaxRate(amountOriginal, taxRate),
})

/** What changes in an expense that costs so much at one rate: the tip within it stays without VAT. */
export function taxedBesideTip(
  { taxLines = [] }: Expense,
  amountOriginal: number | undefined,
  taxRate: number | undefined,
): Partial<Expense> {
  const tip = taxLines.find(isTip)
  if (!tip || !isNumber(taxRate)) return taxedAt({ amountOriginal }, taxRate)
  // Whoever empties the total is about to write another one, which holds the tip as well.
  if (!isNumber(amountOriginal)) return { ...taxedAt({ amountOriginal }, taxRate), taxLines: [tip] }
  const { amountNetOriginal: netAmount = 0, taxAmountOriginal: taxAmount = 0 } = splitGrossByTaxRate(
    roundMoney(amountOriginal - tip.netAmount),
    taxRate,
  )
  const meal = { id: `rate-${taxRate}`, ratePercent: taxRate, netAmount, taxAmount }
  return taxFieldsOf(amountOriginal, [meal, tip])
}
