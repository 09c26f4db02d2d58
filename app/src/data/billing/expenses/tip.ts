import { roundMoney } from '@common/money'
import { mayHoldOwnVat } from '@/data/companies'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense, ExpenseTaxLine } from '@/data/records/expenses'
import { usualTaxRate } from './expenseStore'
import { isInputTaxRate } from './inputTax'
import { isTip, taxedBesideTip, taxFieldsOf } from './taxFields'
import { type PrintedTax, roundingPerRate, splitByRates } from './taxLines'

/** The one VAT rate of an expense, whatever tip came on top; undefined for several, and while nobody has chosen one. */
export function onlyRateOf({ taxRate, taxLines = [] }: Expense): number | undefined {
  const [first, ...others] = taxLines.filter((line) => !isTip(line))
  if (!first) return taxRate
  return others.length ? undefined : first.ratePercent
}

/** What changes in an expense whose receipt is in another currency: its rate is open, and elsewhere the tax is another one. */
export function inCurrency(
  expense: Expense,
  code: string,
  category: Pick<ExpenseCategory, 'defaultTaxRate' | 'code'> | undefined,
  country?: string,
): Partial<Expense> {
  const { currencyOriginal, amountOriginal } = expense
  const isOtherTax = mayHoldOwnVat(code, country) !== mayHoldOwnVat(currencyOriginal, country)
  const rate = usualTaxRate({ currencyOriginal: code }, category, country)
  return {
    currencyOriginal: code,
    fxRate: code === 'EUR' ? 1 : undefined,
    ...(isOtherTax && taxedBesideTip(expense, amountOriginal, rate)),
    ...(code !== 'EUR' && { amountEur: undefined, taxAmountEur: undefined }),
  }
}

/** With this confidence or more, the receipt itself calls the rate that of its VAT. */
const surelyRead = 0.85

/**
 * What changes in the VAT of an expense that is in another category now. Where that has no usual rate, it is asked for:
 * the one that came with the category before was nobody's answer.
 */
export function inCategory(
  expense: Expense,
  category: Pick<ExpenseCategory, 'defaultTaxRate' | 'code'> | undefined,
  before: Pick<ExpenseCategory, 'defaultTaxRate' | 'code'> | undefined,
  country?: string,
): Partial<Expense> {
  const { amountOriginal, currencyOriginal, occurredAt, taxLines, ocrExtractedFields = [] } = expense
  const isTaxedHere = mayHoldOwnVat(currencyOriginal, country)
  const known = onlyRateOf(expense)
  const hasSeveral = Boolean(taxLines?.length) && known === undefined
  // A category knows the VAT here; of a receipt from elsewhere it says nothing that somebody hasn't chosen.
  if (!category || hasSeveral || (!isTaxedHere && known !== undefined)) return {}
  const rate = usualTaxRate(expense, category, country)
  const read = ocrExtractedFields.find(({ field, value }) => field === 'taxRate' && value === known)
  const isAnswer = !!read || !before || known !== usualTaxRate(expense, before, country)
  // Only the VAT that a receipt states comes back, whatever is usual for such costs, and none of another country.
  const isLessOrForeign = (known ?? 0) < (rate ?? 0) || !isInputTaxRate(known ?? 0, occurredAt, country)
  const isStated = (read?.confidence ?? 0) >= surelyRead && isLessOrForeign
  return rate === known || isStated || (rate === undefined && isAnswer)
    ? {}
    : taxedBesideTip(expense, amountOriginal, rate)
}

/** How much of the tip the total of a meal lacks; below 0 it holds more than that. */
export function tipBesideTotal({ bewirtung, taxLines = [] }: Expense): number {
  const tip = bewirtung?.tip ?? 0
  const added = taxLines.find(isTip)
  if (added) return roundMoney(tip - added.netAmount)
  // A printed one was read with the receipt, as what bears no VAT, and misses what rounding took.
  const untaxed = taxLines.filter(({ ratePercent }) => !ratePercent)
  const missing = roundMoney(untaxed.reduce((rest, { netAmount }) => rest - netAmount, tip))
  return missing > taxLines.length * roundingPerRate ? missing : 0
}

const tipLinesOf = ({ bewirtung: { tip } = {} }: Expense): ExpenseTaxLine[] =>
  tip ? [{ id: 'tip', ratePercent: 0, netAmount: tip, taxAmount: 0 }] : []

/** What changes in a meal whose total held the tip from the start: that part bears no VAT. Nothing while its VAT is open. */
export function withTipOfTotal(expense: Expense): Partial<Expense> | undefined {
  const { amountOriginal = 0, bewirtung } = expense
  const rate = onlyRateOf(expense)
  if (rate === undefined || amountOriginal <= (bewirtung?.tip ?? 0)) return undefined
  return taxedBesideTip({ ...expense, taxLines: tipLinesOf(expense) }, amountOriginal, rate)
}

/** What changes in an expense of which the receipt prints these taxes: a tip that came on top stays apart. */
export function withPrintedTaxes(
  { amountOriginal = 0, taxLines = [] }: Expense,
  printed: readonly PrintedTax[],
): Partial<Expense> {
  const tips = taxLines.filter(isTip)
  const meal = roundMoney(tips.reduce((rest, { netAmount }) => rest - netAmount, amountOriginal))
  return taxFieldsOf(amountOriginal, [...splitByRates(meal, printed), ...tips])
}

/** What changes in a meal whose total is to hold the tip. Nothing while its VAT is open. */
export function withTipInTotal(expense: Expense): Partial<Expense> | undefined {
  const { taxLines = [], amountOriginal: before } = expense
  const rate = onlyRateOf(expense)
  if (!before || (!taxLines.length && rate === undefined)) return undefined
  const amountOriginal = roundMoney(before + tipBesideTotal(expense))
  const tipLines = tipLinesOf(expense)
  const lines = [...taxLines.filter((line) => !isTip(line)), ...tipLines]
  return {
    amountOriginal,
    ...(rate === undefined
      ? taxFieldsOf(amountOriginal, lines)
      : taxedBesideTip({ ...expense, taxLines: tipLines }, amountOriginal, rate)),
  }
}
