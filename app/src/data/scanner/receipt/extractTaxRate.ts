import { roundMoney } from '@common/money'
import { amountPattern, parseLocaleAmount, taxNames } from './amounts'
import type { Found, TaxLine } from './receiptFields'

const tax = `(?<!\\p{L})(?:${taxNames})(?!\\p{L})`
/** Nobody gets it back, though it has the rate of the VAT. */
const insuranceTax = 'versicherungss?teuer'
const rate = `(?<!\\d|\\d[.,]|${insuranceTax}[ :(]*)(\\d{1,2}(?:[.,]\\d{1,2})?)\\s*%(?! *${insuranceTax})`
const anyRate = new RegExp(rate, 'giu')
const labelledRate = new RegExp(`${tax}[.:]?\\s*[.(]?\\s*${rate}|${rate}\\s*${tax}`, 'giu')
const amounts = new RegExp(amountPattern, 'g')

interface PrintedTax extends TaxLine {
  /** Whether another amount of the line is the net or gross that belongs to the tax. */
  isProven: boolean
}

const ratesIn = (text: string, pattern: RegExp) =>
  Array.from(
    text.matchAll(pattern),
    ([, first, second]) => parseLocaleAmount(first ?? second ?? '') ?? -1,
  ).filter((value) => value >= 0 && value <= 30)

/** Which of the amounts behind a rate is its tax: the one that fits another as their net or gross. */
function readTaxLine(line: string, ratePercent: number): PrintedTax | null {
  const numbers = Array.from(
    line.slice(line.indexOf('%') + 1).matchAll(amounts),
    ([token]) => parseLocaleAmount(token) ?? 0,
  ).filter((value) => value > 0)
  for (const taxAmount of ratePercent > 0 ? numbers : []) {
    const fits = (part: number) => (value: number) => Math.abs(value * part - taxAmount) <= 0.011
    const net = numbers.find(fits(ratePercent / 100))
    const gross = numbers.find(fits(ratePercent / (100 + ratePercent)))
    const netAmount = net ?? (gross && roundMoney(gross - taxAmount))
    if (netAmount) return { ratePercent, taxAmount, netAmount, isProven: true }
  }
  const [taxAmount] = numbers
  if (taxAmount === undefined) return null
  const netAmount = roundMoney((taxAmount * 100) / ratePercent)
  return { ratePercent, taxAmount, ...(ratePercent > 0 && { netAmount }), isProven: false }
}

/** What the receipt prints for each rate. */
export function findTaxLines(lines: readonly string[]): PrintedTax[] {
  const byRate = new Map<number, PrintedTax>()
  for (const line of lines) {
    const labelled = ratesIn(line, labelledRate)[0]
    const ratePercent = labelled ?? ratesIn(line, anyRate)[0]
    const read = ratePercent === undefined ? null : readTaxLine(line, ratePercent)
    // A table names the tax once, above its rows: there the amounts must prove what they are.
    if (!read || (labelled === undefined && !read.isProven)) continue
    if (read.taxAmount > (byRate.get(read.ratePercent)?.taxAmount ?? 0)) byRate.set(read.ratePercent, read)
  }
  return [...byRate.values()].sort((a, b) => b.ratePercent - a.ratePercent)
}

/** Why somebody charges none: they are a small business, sell free of tax, or leave the tax to the buyer. */
const untaxed =
  /§\s*19\b.{0,20}\bUStG|kleinunternehmer|steuerfrei\p{L}* (?:nach|gem)|steuerschuldnerschaft des leistungsempfängers|reverse[ -]charge/iu

/** The rate of tax; with several, also how much belongs to each. */
export function extractTaxRate(
  text: string,
  lines = text.split(/\r?\n/),
): (Found<number> & { taxLines?: TaxLine[] }) | undefined {
  const found = findTaxLines(lines)
  const rates = new Set([...ratesIn(text, labelledRate), ...found.map(({ ratePercent }) => ratePercent)])
  if (!rates.size && untaxed.test(text)) return { value: 0, confidence: 0.85 }
  if (!rates.size) {
    const value = Math.max(-1, ...ratesIn(text, anyRate))
    return value < 0 ? undefined : { value, confidence: 0.55 }
  }
  const largest = Math.max(...rates)
  if (rates.size === 1) return { value: largest, confidence: 0.85 }
  if (found.length < 2) return { value: largest, confidence: 0.6 }
  const main = found.reduce((most, line) => (line.taxAmount > most.taxAmount ? line : most))
  return {
    value: main.ratePercent,
    confidence: 0.65,
    taxLines: found.map(({ isProven: _, ...line }) => line),
  }
}

/** More than rounding can explain, for each receipt. */
const mostRounding = 0.1

/**
 * Makes the lines add up to what was paid. Nets reckoned from a rounded tax miss it by cents, which go to the lowest
 * rate; a larger rest, such as a tip, bears no tax. Null where more is taxed than was paid: something was misread.
 */
export function fitTaxLines(printed: readonly TaxLine[], gross: number): TaxLine[] | null {
  const lines = printed.map(({ ratePercent, taxAmount, netAmount = 0 }) => ({
    ratePercent,
    taxAmount,
    netAmount,
  }))
  const taxed = lines.reduce((sum, { taxAmount, netAmount }) => sum + taxAmount + netAmount, 0)
  const rest = roundMoney(gross - taxed)
  const lowest = lines.at(-1)
  if (!lowest || rest < -mostRounding) return null
  if (rest > mostRounding) {
    return [
      ...lines.filter(({ ratePercent }) => ratePercent),
      { ratePercent: 0, taxAmount: 0, netAmount: rest },
    ]
  }
  return [...lines.slice(0, -1), { ...lowest, netAmount: roundMoney(lowest.netAmount + rest) }]
}
