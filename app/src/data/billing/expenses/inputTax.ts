import { roundMoney } from '@common/money'
import type { Expense } from '@/data/records/expenses'

const isLoweredFor2020 = (day: string): boolean => day >= '2020-07-01' && day <= '2020-12-31'

/**
 * Whether the tax office gives this VAT back. That of other countries is a part of the price. Receipts of other programs
 * may mix rates, and then name none.
 */
export const isInputTaxRate = (rate: number, day = ''): boolean =>
  [0, 7, 19].includes(rate) || (isLoweredFor2020(day) && [5, 16].includes(rate))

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
export const partsOfExpense = (expense: Expense): ExpensePart[] =>
  printedParts(expense).map((part) =>
    isInputTaxRate(part.rate, expense.occurredAt)
      ? part
      : { rate: part.rate, net: roundMoney(part.net + part.vat), vat: 0 },
  )

/** The VAT of an expense that the tax office gives back, in euros. */
export const inputTaxOf = (expense: Expense): number =>
  roundMoney(partsOfExpense(expense).reduce((sum, { vat }) => sum + vat, 0))
