import { roundMoney } from '@common/money'
import type { QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'
import { parseGermanOrIsoDate } from '@/shared/utils/dates'
import { isCalledDiscount, isCalledSum, isCalledTax, isCountedSum } from '@/shared/utils/sumsOfOffers'
import { amountOf, columnsOf, countColumnOf, money, wholeNumber } from './offerColumns'
import { readItem } from './offerLine'
import { addsUp, isDiscount, type ReadQuote, sumOfLines, withGearAlone } from './withGearAlone'

const day = /\b(?:\d{4}-\d{2}-\d{2}|\d{1,2}\.\s?\d{1,2}\.(?:\s?\d{2,4}\b)?|\d{2}\/\d{2}\/\d{4})/g
/** "Gesamtsumme netto", "Total excl. VAT" */
const withoutTax =
  /^(?:zwischensumme|netto|gesamtnetto|sub[- ]?total)|\b(?:netto|net|exkl|excl|ohne|without)\b/i
/** "Subtotal", which may be that of a category */
const sectionSum = /^(?:zwischensumme|sub[- ]?total)/i
/** It comes back, and is no price. */
const deposit = /^(?:kaution|deposit|pfand)\b/i
const headWords =
  /^(?:pos\.?|position|nr\.?|no\.?|#|artikel|bezeichnung|beschreibung|menge|anzahl|einzelpreis|preis|tagespreis|tagessatz|tage?|gesamt|gesamtpreis|rabatt|mwst\.?|discount|vat|summe|item|equipment|description|name|qty\.?|quantity|days?|rate|price|daily rate|unit price|total|amount|einheit|unit|factor|faktor|ext\.?|ep|gp|sum|[€$£]|eur|chf|gbp|usd)$/i

const currencies = { EUR: /€|\bEUR\b/gi, CHF: /\bCHF\b/gi, GBP: /£|\bGBP\b/gi, USD: /\$|\bUSD\b/gi }

/** "Fr. 1'250.–"; "Fr. 8.1." is a Friday. */
const francs = /\bs?fr\.?\s*(?=\d[\d'’]*[.,](?:\d\d|[-–—]{1,2})(?:\s|$))/gi

/** The one that a quote names most often. */
function currencyIn(text: string): string | undefined {
  const plain = text.replace(francs, 'CHF ')
  const found = Object.entries(currencies).map(([code, sign]) => ({
    code,
    count: plain.match(sign)?.length ?? 0,
  }))
  const [most] = found.toSorted((one, other) => other.count - one.count)
  return most?.count ? most.code : undefined
}

/** "12.–14.1.2027" */
const daysOfMonth = /(?<!\d\.\s?)\b(\d{1,2})\.\s?(?=[-–]\s?\d{1,2}\.\s?(\d{1,2})\.)/g

/** Reads a period. The first day of "29.1. – 30.3.2026" has the year of the last. */
function periodIn(line: string): [string, string] | null {
  const found = (line.match(day) ?? []).map((text) => text.replace(/\s/g, ''))
  const [first = '', last = ''] = found
  if (found.length !== 2) return null
  const padded = (text: string, year = '') => {
    const [d = '', m = '', y = ''] = text.split('.')
    return text.includes('.') ? `${d.padStart(2, '0')}.${m.padStart(2, '0')}.${y || year}` : text
  }
  const end = parseGermanOrIsoDate(padded(last))
  const start = end && parseGermanOrIsoDate(padded(first, end.slice(0, 4)))
  if (!start || !end) return null
  // Over New Year the first day is one of the year before.
  return start > end && first.split('.')[2] === ''
    ? [`${Number(start.slice(0, 4)) - 1}${start.slice(4)}`, end]
    : [start, end]
}

const eachBefore = /\s+(?:à|@|je)\s+(?=(?:[€$£]|EUR|USD|GBP|CHF)?\s*\d)/i
const eachBehind = /\s*(?:\/\s?|\b(?:pro|je|per)\s+)(?:stück|stk|piece|pc)(?!\p{L})\.?|\s+each$/iu

/** "2x Panel à 60 €" and "2x Panel 60 € pro Stück" cost 120: the only amount is that of one of them. */
function withSumOfEach(item: QuoteItem, line: string): QuoteItem {
  const { quantity, dailyRate, lineTotal } = item
  const isEach = eachBefore.test(line) || eachBehind.test(line)
  return isEach && dailyRate === null && lineTotal !== null
    ? { ...item, lineTotal: roundMoney(quantity * lineTotal) }
    : item
}

/** "• Tripod: 2 à 25,- € = 50,- €" with its amounts in columns. */
const plainLine = (line: string): string =>
  line
    .replace(/^(?:[-–•*·]\s+|[;|\s]+)/, '') // A table can begin with empty cells.
    .replace(daysOfMonth, '$1.$2.')
    .replace(francs, 'CHF ')
    .replace(/(?<=\d[.,])[-–—]{1,2}(?=[\s/]|$)/g, '00')
    .replace(eachBehind, '')
    .replace(eachBefore, '\t')
    .replace(/\s+(?:à|@|=)\s+|:\s+(?=.*(?:€|[$£]|\b(?:EUR|USD|GBP|CHF)\b))/g, '\t')
    .trim()

/** The names of columns, also where single blanks part them. */
const isHead = (line: string): boolean => {
  const words = line.split(/[\s|;/]+/).filter(Boolean)
  return words.length > 1 && words.every((word) => headWords.test(word))
}

const positionWords = /^(?:pos\.?|position|nr\.?|no\.?|#)$/i

/** "2  Prime set  1  500,00  500,00": the sum has no use for the number in front. */
function isPositionOf([first = '', , ...rest]: readonly string[]): boolean {
  const counts = rest.filter((column) => wholeNumber.test(column)).map(Number)
  const amounts = rest.flatMap((column) =>
    money.test(column) && !wholeNumber.test(column) ? (amountOf(column) ?? []) : [],
  )
  const [rate = 0] = amounts
  const sum = counts.reduce((product, count) => product * count, rate)
  return Number(first) > 1 && counts.length > 0 && amounts.length > 1 && roundMoney(sum) === amounts.at(-1)
}

const countsUp = (numbers: readonly string[]): boolean =>
  numbers.every((number, index) => Number(number) === index + 1)

/** Whether each line begins with its number: it would pass for a quantity. */
function hasPositions(lines: readonly string[]): boolean {
  if (lines.some((line) => isHead(line) && positionWords.test(line.split(/[\s|;]/)[0] ?? ''))) return true
  const rows = lines.map(columnsOf).filter(([first = '', second]) => second && wholeNumber.test(first))
  const inColumns = rows.map(([first = '']) => first)
  // "3 2 Panel 40,00 80,00", where single blanks part the columns
  const beforeCounts = lines.flatMap((line) => /^(\d{1,3}) \d{1,4} (?=\p{L}|\d+x\d)/iu.exec(line)?.[1] ?? [])
  return (
    (countsUp(inColumns) && rows.some(isPositionOf)) ||
    [inColumns, beforeCounts].some((numbers) => numbers.length > 2 && countsUp(numbers))
  )
}

const count = /^\d{1,4}\s?(?:x|×|stk\.?|pcs\.?|psch\.?)?[.)]?[\s|;]+/i

/** The words of a line, without its numbers and amounts. */
const wordsIn = (line: string): string =>
  columnsOf(line)
    .filter((column) => !money.test(column))
    .join(' ')

/** "3  1  Net total  690.00", as programs write it that count sums as one piece, is "Net total  690.00". */
function withoutCountOfSum(line: string): string {
  let rest = line
  while (count.test(rest) && !isCountedSum(wordsIn(rest))) rest = rest.replace(count, '')
  return isCountedSum(wordsIn(rest)) ? rest : line
}

/** Which sum a line names: "Gesamtpaket" and "Net 4x4" are gear, and so is a "Total station" with its number of pieces. */
function kindOfSum(line: string): 'tax' | 'subtotal' | 'total' | undefined {
  const isCounted = columnsOf(line)
    .slice(0, -1)
    .some((column) => wholeNumber.test(column))
  const isSum = isCounted ? isCountedSum : isCalledSum
  const words = wordsIn(line)
  // A discount is taken off the lines above it, as one of them.
  if (!isSum(words) || isCalledDiscount(words)) return undefined
  if (isCalledTax(words)) return 'tax'
  return withoutTax.test(line) ? 'subtotal' : 'total'
}

/** Whether a line names a sum with its amount. */
const isSumLine = (written: string): boolean => {
  const line = withoutCountOfSum(plainLine(written.trim()))
  return !!kindOfSum(line) && money.test(columnsOf(line).at(-1) ?? '')
}

const linesIn = (text: string): string[] =>
  text.split(/\r?\n/).flatMap((line) => line.replaceAll('\u00a0', ' ').trim() || [])

/** What a quote says, where a single number behind a name is one of pieces up to `most`, and the tax in it. */
function readLines(text: string, whole: string, most: number): { quote: ReadQuote; tax: number } {
  const quote: ReadQuote = {
    items: [],
    total: null,
    subtotal: null,
    rentalStartDate: null,
    rentalEndDate: null,
    unread: [],
  }
  const written = linesIn(text)
  const lines = written.map(plainLine)
  const lineOf = new Map<QuoteItem, string>()
  const all = whole === text ? lines : linesIn(whole).map(plainLine)
  const isNumbered = hasPositions(all)
  const withoutPosition = (line: string) => (isNumbered ? line.replace(/^\d{1,4}[.)]?[\s|;]+/, '') : line)
  const columnsOfCounts = all.map((line) =>
    kindOfSum(line) ? undefined : countColumnOf(withoutPosition(line)),
  )
  const pieces = { columns: new Set(columnsOfCounts), most }
  let tax = 0
  let hasSections = false
  for (const [place, line] of lines.map(withoutCountOfSum).entries()) {
    const columns = columnsOf(line)
    if (isHead(line) || (columns.length > 1 && columns.every((column) => headWords.test(column)))) continue
    const amount = money.test(columns.at(-1) ?? '') ? amountOf(columns.at(-1) ?? '') : null
    const period = periodIn(line)
    const kind = kindOfSum(line)
    if (kind === 'tax') tax = amount ?? 0
    else if (kind === 'subtotal' && amount !== null) {
      // "Subtotal lights" is the sum of the lines above it, and no offer.
      const isOfSection = hasSections && sectionSum.test(line) && amount !== sumOfLines(quote.items, 1)
      if (!isOfSection) quote.subtotal = amount
    } else if (kind === 'total' && amount !== null) quote.total = amount
    else {
      if (period) [quote.rentalStartDate, quote.rentalEndDate] = period
      // Some houses write the days beside each thing.
      const undated = period ? line.replace(day, ' ').replace(/\s[-–]+(?=\s)/g, ' ') : line
      if (period && !money.test(columnsOf(undated).at(-1) ?? '')) continue
      const read = readItem(withoutPosition(undated), pieces)
      const own = written[place] ?? line
      if (!read || deposit.test(read.name)) {
        quote.unread.push(own)
        continue
      }
      const item = withSumOfEach(read, own)
      quote.items.push(item)
      lineOf.set(item, own)
      if (isDiscount(item) || (quote.subtotal === null && quote.total === null)) continue
      hasSections = true
      quote.subtotal = null
      quote.total = null
    }
  }
  return { quote: withGearAlone(quote, { tax, lineOf }), tax }
}

/** "Cable  20" are twenty of them, and "Transport  50" costs fifty: what makes the sum of the offer right is true. */
const mostPieces = [99, 49, 24, 9] as const

/**
 * Reads a quote as people copy it out of a mail or a PDF, one row a line. What can't be read stands in `unread`. Of a
 * part, such as one that begins with "43  Panel  2", only the `whole` quote tells that 43 is no quantity.
 */
export function readQuoteText(text: string, whole = text): ReadQuote {
  const counted = readLines(text, whole, mostPieces[0])
  let read = counted
  for (const most of mostPieces.slice(1)) if (!addsUp(read)) read = readLines(text, whole, most)
  const { quote } = addsUp(read) ? read : counted
  const currency = currencyIn(text)
  return { ...quote, ...(currency && { currency }) }
}

/**
 * What stands below the last sum of a quote, such as its terms: their fees are no gear. Nothing where that sum stands
 * above all that is offered.
 */
export function linesBelowSums(text: string): string[] {
  const lines = text.split('\n')
  const last = lines.findLastIndex(isSumLine)
  const { items } = readQuoteText(lines.slice(0, Math.max(0, last)).join('\n'), text)
  const isBelowOffer = items.some(({ dailyRate, lineTotal }) => dailyRate !== null || lineTotal !== null)
  return isBelowOffer ? lines.slice(last + 1) : []
}
