import { roundMoney } from '@common/money'
import { daysFromTo } from '@/data/projects'
import type { ParsedRentalQuote, QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'
import { parseGermanOrIsoDate } from '@/shared/utils/dates'
import { readNumber } from '@/shared/utils/readAmount'

const day = /\b(?:\d{4}-\d{2}-\d{2}|\d{1,2}\.\s?\d{1,2}\.(?:\s?\d{2,4}\b)?|\d{2}\/\d{2}\/\d{4})/g
const currency = '(?:€|EUR|USD|GBP|CHF|[$£])'
const money = new RegExp(String.raw`^${currency}?\s*[-−]?\d[\d.,'’]*(?:\s*${currency})?$`, 'i')
const moneyAtEnd = new RegExp(
  String.raw`^(.*?\S)\s+((?:${currency}\s*)?[-−]?\d[\d.,'’]*[.,]\d{2}(?:\s*${currency})?)$`,
  'i',
)
const wholeNumber = /^\d{1,4}$/
const units = String.raw`(?:x|×|stk\.?|stück|st\.|pcs\.?|pc\.?|pieces?|units?|ea\.?)`
const leadingQuantity = new RegExp(String.raw`^(\d{1,4})\s*${units}(?=[\s\t]|$)\s*`, 'i')
const quantityColumn = new RegExp(String.raw`^(\d{1,4})\s*${units}$`, 'i')

const sums = {
  subtotal:
    /^(?:zwischensumme|netto|summe netto|gesamt netto|nettosumme|nettobetrag|gesamtbetrag netto|sub-?total|net\b|total net|total excl)/i,
  tax: /^(?:(?:zzgl\.?|plus|\+|inkl\.?|incl\.?)\s*)?(?:\d+(?:[.,]\d+)?\s*%\s*)?(?:mwst|ust\b|mehrwertsteuer|umsatzsteuer|vat\b|tax\b|sales tax)/i,
  total:
    /^(?:gesamt|summe|total|grand total|endbetrag|endsumme|brutto|rechnungsbetrag|angebotssumme|amount due)/i,
}
/** "Gesamtsumme netto", "Total excl. VAT" */
const withoutTax = /\b(?:netto|net|exkl|excl|ohne|without)\b/i
/** "Subtotal", which may be that of a category */
const sectionSum = /^(?:zwischensumme|sub-?total)/i
/** It comes back, and is no price. */
const deposit = /^(?:kaution|deposit|pfand)\b/i
const headWords =
  /^(?:pos\.?|position|nr\.?|no\.?|#|artikel|bezeichnung|beschreibung|menge|anzahl|einzelpreis|preis|tagespreis|tage?|gesamt|gesamtpreis|rabatt|mwst\.?|discount|vat|summe|item|description|name|qty\.?|quantity|days?|rate|price|daily rate|unit price|total|amount|einheit|unit|[€$£]|eur)$/i

const currencies = { EUR: /€|\bEUR\b/gi, CHF: /\bCHF\b/gi, GBP: /£|\bGBP\b/gi, USD: /\$|\bUSD\b/gi }

/** The one that a quote names most often. */
function currencyIn(text: string): string | undefined {
  const found = Object.entries(currencies).map(([code, sign]) => ({
    code,
    count: text.match(sign)?.length ?? 0,
  }))
  const [most] = found.toSorted((one, other) => other.count - one.count)
  return most?.count ? most.code : undefined
}

/** Reads both "1.250,00" and "1,250.00": a single mark before three digits parts thousands. */
const amountOf = (text: string): number | null =>
  readNumber(text, text.includes(',') && !text.includes('.') ? 'en' : 'de') ?? null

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

/** Columns are parted by tabs, bars, semicolons or several blanks; amounts at the end of a line also by one. */
function columnsOf(line: string): string[] {
  const columns = line
    .split(/\t|\s*[|;]\s*|\s{2,}/)
    .map((column) => column.trim())
    .filter(Boolean)
  const tail: string[] = []
  let rest = columns.pop() ?? ''
  for (;;) {
    const [, before = '', last = ''] = moneyAtEnd.exec(rest) ?? []
    if (!before) break
    tail.unshift(last)
    rest = before
  }
  return [...columns, rest, ...tail].filter(Boolean)
}

function readItem(line: string): QuoteItem | null {
  const isDaily = /(?:\/|pro |per |je )\s*(?:tag|day)\b/i.test(line)
  const columns = columnsOf(line.replace(/(?:\/|pro |per |je )\s*(?:tag|day)\b/gi, ' ').trim())
  let quantity: number | null = null
  let name = ''
  const numbers: string[] = []
  for (const column of columns) {
    const counted = quantityColumn.exec(column)
    const leading = name ? null : leadingQuantity.exec(column.replace(/^\d{1,3}[.)]\s+/, ''))
    if (/^[-−]?\d+(?:[.,]\d+)?\s*%$/.test(column)) continue // a discount or a tax, which the sum has
    if (counted) quantity = Number(counted[1])
    else if (leading) {
      quantity = Number(leading[1])
      name = column.replace(/^\d{1,3}[.)]\s+/, '').slice(leading[0].length)
    } else if (money.test(column) || /^\d{1,3}[.)]$/.test(column)) {
      // Before the name stand the position and the quantity, the latter last.
      if (name) numbers.push(column)
      else if (wholeNumber.test(column)) quantity = Number(column)
    } else if (!name) name = column
    else if (!/^(?:\d+\s*)?(?:tage?|days?)$/i.test(column)) name += `, ${column}`
  }
  // "Tripod  2  38,00  76,00": the quantity may follow the name.
  if (quantity === null && numbers.length > 1 && wholeNumber.test(numbers[0] ?? ''))
    quantity = Number(numbers.shift())
  // "Tripod  2  5  38,00  380,00": before the prices stand the days. Those have cents, or a currency.
  if (wholeNumber.test(numbers[0] ?? '') && numbers.some((number) => !wholeNumber.test(number)))
    numbers.shift()
  const bare = /^(\d{1,3})\s+(\D.*)$/.exec(name)
  if (quantity === null && bare) [quantity, name] = [Number(bare[1]), bare[2] ?? '']
  const amounts = numbers.map(amountOf).filter((amount) => amount !== null)
  if (!/\p{L}/u.test(name) || (quantity === null && !amounts.length)) return null
  const isSingle = amounts.length === 1
  return {
    name: name.trim(),
    quantity: quantity ?? 1,
    dailyRate: amounts.length > 1 || (isSingle && isDaily) ? (amounts[0] ?? null) : null,
    lineTotal: isSingle && isDaily ? null : (amounts.at(-1) ?? null),
  }
}

const isDiscount = ({ lineTotal }: QuoteItem): boolean => (lineTotal ?? 0) < 0

const sumOfLines = (items: readonly QuoteItem[], days: number): number =>
  roundMoney(
    items.reduce(
      (sum, { lineTotal, dailyRate, quantity }) => sum + (lineTotal ?? (dailyRate ?? 0) * quantity * days),
      0,
    ),
  )

/** Where the lines end that add up to the first one; -1 where none do. */
function endOfCategory(items: readonly QuoteItem[], first: number, days: number): number {
  const { quantity, dailyRate, lineTotal } = items[first] as QuoteItem
  if (quantity !== 1 || dailyRate !== null || !lineTotal || lineTotal < 0) return -1
  for (let end = first + 2; end <= items.length; end++) {
    const rest = roundMoney(lineTotal - sumOfLines(items.slice(first + 1, end), days))
    if (!rest) return end
    const next = items[end]
    if (rest < 0 && !(next && isDiscount(next))) return -1
  }
  return -1
}

/**
 * Categories have the sums of their lines beside them in some quotes, and look like things. They are none only where the
 * offer itself doesn't count them. One that states no sum consists of them, and has fewer than lines.
 */
function findCategories(
  items: readonly QuoteItem[],
  stated: number | null,
  days: number,
): ReadonlySet<QuoteItem> {
  const isStated = (lines: readonly QuoteItem[]) =>
    [lines, lines.filter((line) => !isDiscount(line))].some((some) => sumOfLines(some, days) === stated)
  const categories = new Set<QuoteItem>()
  if (isStated(items)) return categories
  let isAllInThem = true
  let place = 0
  while (place < items.length) {
    const end = endOfCategory(items, place, days)
    if (end < 0) isAllInThem = false
    else categories.add(items[place] as QuoteItem)
    place = Math.max(end, place + 1)
  }
  const isCertain =
    stated === null
      ? isAllInThem && categories.size * 2 < items.length
      : isStated(items.filter((item) => !categories.has(item)))
  return isCertain ? categories : new Set()
}

/** The names of columns, also where single blanks part them. */
const isHead = (line: string): boolean => {
  const words = line.split(/[\s|;/]+/).filter(Boolean)
  return words.length > 1 && words.every((word) => headWords.test(word))
}

const positionWords = /^(?:pos\.?|position|nr\.?|no\.?|#)$/i

/** Whether each line begins with its number: it would pass for a quantity. */
function hasPositions(lines: readonly string[]): boolean {
  if (lines.some((line) => isHead(line) && positionWords.test(line.split(/[\s|;]/)[0] ?? ''))) return true
  const numbers = lines
    .map(columnsOf)
    .flatMap(([first = '', second]) => (second && wholeNumber.test(first) ? [Number(first)] : []))
  return numbers.length > 2 && numbers.every((number, index) => number === index + 1)
}

/** Reads a quote as people copy it out of a mail or a PDF, one row a line. What can't be read stands in `unread`. */
export function readQuoteText(text: string): ParsedRentalQuote & { unread: string[] } {
  const quote: ParsedRentalQuote & { items: QuoteItem[]; unread: string[] } = {
    items: [],
    total: null,
    subtotal: null,
    rentalStartDate: null,
    rentalEndDate: null,
    unread: [],
  }
  const lines = text.split(/\r?\n/).flatMap((line) => line.replaceAll('\u00a0', ' ').trim() || [])
  const lineOf = new Map<QuoteItem, string>()
  const isNumbered = hasPositions(lines)
  let tax = 0
  let hasSections = false
  for (const line of lines) {
    const columns = columnsOf(line)
    if (isHead(line) || (columns.length > 1 && columns.every((column) => headWords.test(column)))) continue
    const amount = money.test(columns.at(-1) ?? '') ? amountOf(columns.at(-1) ?? '') : null
    const period = periodIn(line)
    const isTotal = sums.total.test(line)
    if (sums.tax.test(line)) tax = amount ?? 0
    else if (amount !== null && (sums.subtotal.test(line) || (isTotal && withoutTax.test(line)))) {
      // "Subtotal lights" is the sum of the lines above it, and no offer.
      const isOfSection = hasSections && sectionSum.test(line) && amount !== sumOfLines(quote.items, 1)
      if (!isOfSection) quote.subtotal = amount
    } else if (isTotal && amount !== null) quote.total = amount
    else if (period) [quote.rentalStartDate, quote.rentalEndDate] = period
    else {
      const isPosition = isNumbered && columns.length > 1 && wholeNumber.test(columns[0] ?? '')
      const item = readItem(isPosition ? columns.slice(1).join('\t') : line)
      if (!item || deposit.test(item.name)) {
        quote.unread.push(line)
        continue
      }
      quote.items.push(item)
      lineOf.set(item, line)
      if (quote.subtotal === null && quote.total === null) continue
      hasSections = true
      quote.subtotal = null
      quote.total = null
    }
  }
  const { items, subtotal, total, rentalStartDate, rentalEndDate } = quote
  const stated = subtotal ?? (total === null ? null : roundMoney(total - tax))
  const categories = findCategories(items, stated, daysFromTo(rentalStartDate, rentalEndDate) || 1)
  const discounts = items.filter(isDiscount)
  const others = items.filter((item) => categories.has(item) || isDiscount(item))
  for (const item of others) quote.unread.push(lineOf.get(item) ?? '')
  const currency = currencyIn(text)
  return {
    ...quote,
    items: items.filter((item) => !others.includes(item)),
    ...(discounts.length && { discount: -sumOfLines(discounts, 1) }),
    ...(currency && { currency }),
  }
}
