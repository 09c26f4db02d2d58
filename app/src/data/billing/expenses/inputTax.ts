import { roundMoney } from '@common/money'
import { vatRatesOf } from '@/data/companies'
import type { Expense } from '@/data/records/expenses'

const isLoweredFor2020 = (day: string): boolean => day >= '2020-07-01' && day <= '2020-12-31'

/**
 * Whether the tax office of the business gives this VAT back. That of other countries is a part of the price. Receipts of
 * other programs may mix rates, and then name none.
 */
export function isInputTaxRate(rate: number, day = '', country = 'DE'): boolean {
  const own = vatRatesOf(country)
  if (!rate || !own || own.includes(rate)) return true
  return country === 'DE' && isLoweredFor2020(day) && [5, 16].includes(rate)
}

/** What one VAT rate takes of an expense, in euros. */
export interface ExpensePart {
  rate: number
  net: number
  /** What the tax office gives back, unless the category or a small business forbids it. */
  vat: number
}

function printedParts(expense: Expense): ExpensePart[] {
  const { amountEur = 0, amountOriginal, taxAmountEur = 0, taxRate = 0, taxLines } = expense
  const factor = amountOriginal ? amountEur / amountOriginal : 1
  if (!taxLines?.length)
    return [{ rate: taxRate, net: roundMoney(amountEur - taxAmountEur), vat: taxAmountEur }]
  const parts = taxLines.map(({ ratePercent, netAmount, taxAmount }) => ({
    rate: ratePercent,
    net: roundMoney(netAmount * factor),
    vat: roundMoney(taxAmount * factor),
  }))
  const [largest] = parts.toSorted((one, other) => Math.abs(other.net) - Math.abs(one.net))
  const missing = parts.reduce((rest, { net, vat }) => rest - net - vat, amountEur)
  if (largest) largest.net = roundMoney(largest.net + missing)
  return parts
}

/** An expense by VAT rate, with foreign VAT in its net price. */
export const partsOfExpense = (expense: Expense, country?: string): ExpensePart[] =>
  printedParts(expense).map((part) =>
    isInputTaxRate(part.rate, expense.occurredAt, country)
      ? part
      : { rate: part.rate, net: roundMoney(part.net + part.vat), vat: 0 },
  )

/** The VAT of an expense that the tax office gives back, in euros. */
export const inputTaxOf = (expense: Expense, country?: string): number =>
  roundMoney(partsOfExpense(expense, country).reduce((sum, { vat }) => sum + vat, 0))
