import { roundMoney } from '@common/money'
import { amountPattern, parseLocaleAmount } from './amounts'
import type { Found, TaxLine } from './receiptFields'

const tax = '(?<!\\p{L})(?:mwst|ust|vat|tax|iva)(?!\\p{L})'
const rate = '(?<!\\d|\\d[.,])(\\d{1,2}(?:[.,]\\d{1,2})?)\\s*%'
const anyRate = new RegExp(rate, 'giu')
const labelledRate = new RegExp(`${tax}\\.?\\s*\\.?\\s*${rate}|${rate}\\s*${tax}`, 'giu')
const amounts = new RegExp(amountPattern, 'g')

type Line = Required<Pick<TaxLine, 'ratePercent' | 'taxAmount'>> & Pick<TaxLine, 'netAmount'>

const ratesIn = (text: string, pattern: RegExp) =>
  Array.from(
    text.matchAll(pattern),
    ([, first, second]) => parseLocaleAmount(first ?? second ?? '') ?? -1,
  ).filter((value) => value >= 0 && value <= 30)

/** Which of the amounts behind a rate is its tax: the one that fits another as their net or gross. */
function readTaxLine(line: string, ratePercent: number): { found: Line; isProven: boolean } | null {
  const numbers = Array.from(
    line.slice(line.indexOf('%') + 1).matchAll(amounts),
    ([token]) => parseLocaleAmount(token) ?? 0,
  ).filter((value) => value > 0)
  for (const taxAmount of ratePercent > 0 ? numbers : []) {
    const fits = (part: number) => (value: number) => Math.abs(value * part - taxAmount) <= 0.011
    const netAmount = numbers.find(fits(ratePercent / 100))
    const gross = numbers.find(fits(ratePercent / (100 + ratePercent)))
    if (netAmount || gross)
      return {
        found: { ratePercent, taxAmount, netAmount: netAmount ?? roundMoney((gross ?? 0) - taxAmount) },
        isProven: true,
      }
  }
  const [taxAmount] = numbers
  if (taxAmount === undefined) return null
  const netAmount = ratePercent > 0 ? roundMoney(taxAmount / (ratePercent / 100)) : undefined
  return { found: { ratePercent, taxAmount, ...(netAmount !== undefined && { netAmount }) }, isProven: false }
}

/** The rate of tax; with several, also how much belongs to each. */
export function extractTaxRate(
  text: string,
  lines = text.split(/\r?\n/),
): (Found<number> & { taxLines?: TaxLine[] }) | undefined {
  const rates = new Set(ratesIn(text, labelledRate))
  const byRate = new Map<number, Line>()
  for (const line of lines) {
    const labelled = ratesIn(line, labelledRate)[0]
    const ratePercent = labelled ?? ratesIn(line, anyRate)[0]
    const read = ratePercent === undefined ? null : readTaxLine(line, ratePercent)
    // A table names the tax once, above its rows: there the amounts must prove what they are.
    if (!read || (labelled === undefined && !read.isProven)) continue
    const { found } = read
    rates.add(found.ratePercent)
    if (found.taxAmount > (byRate.get(found.ratePercent)?.taxAmount ?? 0))
      byRate.set(found.ratePercent, found)
  }
  if (!rates.size) {
    const value = Math.max(-1, ...ratesIn(text, anyRate))
    return value < 0 ? undefined : { value, confidence: 0.55 }
  }
  const largest = Math.max(...rates)
  if (rates.size === 1) return { value: largest, confidence: 0.85 }
  const found = [...byRate.values()]
  if (found.length < 2) return { value: largest, confidence: 0.6 }
  const main = found.reduce((most, line) => (line.taxAmount > most.taxAmount ? line : most))
  return {
    value: main.ratePercent,
    confidence: 0.65,
    taxLines: found.sort((a, b) => b.ratePercent - a.ratePercent),
  }
}

/** More than rounding can explain, for each receipt. */
const mostRounding = 0.1

/**
 * Makes the lines add up to what was paid. Nets reckoned from a rounded tax miss it by cents, which go to the lowest
 * rate; a larger rest, such as a tip, bears no tax. Null where more is taxed than was paid: something was misread.
 */
export function fitTaxLines(taxLines: readonly TaxLine[], gross: number): TaxLine[] | null {
  const sum = taxLines.reduce((total, { taxAmount, netAmount = 0 }) => total + taxAmount + netAmount, 0)
  const rest = roundMoney(gross - sum)
  if (rest < -mostRounding) return null
  if (rest > mostRounding)
    return [
      ...taxLines.filter(({ ratePercent }) => ratePercent),
      { ratePercent: 0, taxAmount: 0, netAmount: rest },
    ]
  return taxLines.map((line, index) =>
    index === taxLines.length - 1 ? { ...line, netAmount: roundMoney((line.netAmount ?? 0) + rest) } : line,
  )
}
