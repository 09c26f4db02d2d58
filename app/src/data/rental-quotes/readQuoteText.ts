import { roundMoney } from '@common/money'
import type { ParsedRentalQuote, QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'
import { parseGermanOrIsoDate } from '@/shared/utils/dates'
import { readNumber } from '@/shared/utils/readAmount'

const day = /\b(?:\d{4}-\d{2}-\d{2}|\d{1,2}\.\s?\d{1,2}\.(?:\s?\d{2,4}\b)?|\d{2}\/\d{2}\/\d{4})/g
const money = /^[€$£]?\s*[-−]?\d[\d.,'’]*(?:\s*(?:€|EUR|USD|GBP|CHF|[$£]))?$/i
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
const headWords =
  /^(?:pos\.?|position|nr\.?|no\.?|#|artikel|bezeichnung|beschreibung|menge|anzahl|einzelpreis|preis|tagespreis|tage|gesamt|gesamtpreis|summe|item|description|name|qty\.?|quantity|days?|rate|price|daily rate|unit price|total|amount|einheit|unit|[€$£]|eur)$/i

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
    const [, before = '', last = ''] =
      /^(.*\S)\s+([€$£]?[-−]?\d[\d.,'’]*[.,]\d{2}(?:\s*(?:€|EUR|USD|GBP|CHF|[$£]))?)$/i.exec(rest) ?? []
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
  for (const [index, column] of columns.entries()) {
    const counted = quantityColumn.exec(column)
    const leading = name ? null : leadingQuantity.exec(column.replace(/^\d{1,3}[.)]\s+/, ''))
    if (counted) quantity = Number(counted[1])
    else if (leading) {
      quantity = Number(leading[1])
      name = column.replace(/^\d{1,3}[.)]\s+/, '').slice(leading[0].length)
    } else if (money.test(column) || /^\d{1,3}[.)]$/.test(column)) {
      // Before the name stand the position and the quantity, the latter last.
      if (name) numbers.push(column)
      else if (wholeNumber.test(column)) quantity = Number(column)
    } else if (!name) name = column
    else if (index < columns.length && !/^(?:tage?|days?)$/i.test(column)) name += `, ${column}`
  }
  // "Tripod  2  38,00  76,00": the quantity may follow the name.
  if (quantity === null && numbers.length > 1 && wholeNumber.test(numbers[0] ?? ''))
    quantity = Number(numbers.shift())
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

/**
 * Categories have the sums of their lines beside them in some quotes, and look like things. They are none only where all
 * lines add up to them, where they are fewer than these, and where the offer itself doesn't count them.
 */
function findCategories({ items, subtotal, total }: ParsedRentalQuote): ReadonlySet<QuoteItem> {
  const categories = new Set<QuoteItem>()
  const sum = roundMoney(items.reduce((before, { lineTotal }) => before + (lineTotal ?? 0), 0))
  if (sum === (subtotal ?? total)) return categories
  let rest = 0
  for (const item of items) {
    const { quantity, dailyRate, lineTotal } = item
    const amount = lineTotal ?? 0
    if (rest) rest = roundMoney(rest - amount)
    else if (quantity === 1 && dailyRate === null && amount > 0) {
      categories.add(item)
      rest = amount
    } else return new Set()
    if (rest < 0) return new Set()
  }
  return !rest && categories.size * 2 < items.length ? categories : new Set()
}

const positionWords = /^(?:pos\.?|position|nr\.?|no\.?|#)$/i

/** Whether each line begins with its number: it would pass for a quantity. */
function hasPositions(lines: readonly string[][]): boolean {
  if (lines.some(([first = '']) => positionWords.test(first))) return true
  const numbers = lines.flatMap(([first = '', second]) =>
    second && wholeNumber.test(first) ? [Number(first)] : [],
  )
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
  const isNumbered = hasPositions(lines.map(columnsOf))
  for (const line of lines) {
    const columns = columnsOf(line)
    if (columns.length > 1 && columns.every((column) => headWords.test(column))) continue
    const amount = money.test(columns.at(-1) ?? '') ? amountOf(columns.at(-1) ?? '') : null
    const period = periodIn(line)
    if (sums.subtotal.test(line) && amount !== null) quote.subtotal = amount
    else if (sums.tax.test(line)) continue
    else if (sums.total.test(line) && amount !== null) quote.total = amount
    else if (period) [quote.rentalStartDate, quote.rentalEndDate] = period
    else {
      const isPosition = isNumbered && columns.length > 1 && wholeNumber.test(columns[0] ?? '')
      const item = readItem(isPosition ? columns.slice(1).join('\t') : line)
      if (item) {
        quote.items.push(item)
        lineOf.set(item, line)
      } else quote.unread.push(line)
    }
  }
  const categories = findCategories(quote)
  for (const category of categories) quote.unread.push(lineOf.get(category) ?? '')
  return { ...quote, items: quote.items.filter((item) => !categories.has(item)) }
}
