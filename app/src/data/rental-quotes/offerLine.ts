import { roundMoney } from '@common/money'
import type { QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'
import { readNumber } from '@/shared/utils/readAmount'

const currency = '(?:€|EUR|USD|GBP|CHF|[$£])'
const number = String.raw`\d[\d.,'’]*`
export const money = new RegExp(String.raw`^[-−]?\s*${currency}?\s*[-−]?${number}(?:\s*${currency})?$`, 'i')
/** One with cents, or with its currency: another number may belong to the name. */
const moneyAtEnd = new RegExp(
  String.raw`^(.*?\S)\s+([-−]?${currency}\s*[-−]?${number}|[-−]?${number}\s*${currency}|[-−]?${number}[.,]\d{2})$`,
  'i',
)
export const wholeNumber = /^\d{1,4}$/
const units = String.raw`(?:x|×|stk\.?|stück|st\.|pcs\.?|pc\.?|pieces?|units?|ea\.?)`
const leadingQuantity = new RegExp(String.raw`^(\d{1,4})\s*${units}(?=[\s\t]|$)\s*`, 'i')
const unitColumn = new RegExp(`^${units}$`, 'i')
const quantityColumn = new RegExp(String.raw`^(\d{1,4})(?:[.,]0+)?\s*${units}$`, 'i')

/** "4 Tage" */
const dayWords = /^(?:\d+\s*)?(?:tage?|days?)$/i

/** Reads both "1.250,00" and "1,250.00": a single mark before three digits parts thousands. */
export const amountOf = (text: string): number | null =>
  readNumber(text, text.includes(',') && !text.includes('.') ? 'en' : 'de') ?? null

/** Columns are parted by tabs, bars, semicolons or several blanks. Some may be empty. */
const cellsOf = (line: string): string[] => line.split(/\t|\s*[|;]\s*|\s{2,}/).map((column) => column.trim())

/** What a line says, without its empty columns. Amounts at the end may be parted by a single blank. */
export function columnsOf(line: string): string[] {
  const columns = cellsOf(line).filter(Boolean)
  const tail: string[] = []
  let rest = columns.pop() ?? ''
  for (;;) {
    const [, before = '', last = ''] = moneyAtEnd.exec(rest) ?? []
    if (!before || money.test(rest)) break
    tail.unshift(last)
    rest = before
  }
  return [...columns, rest, ...tail].filter(Boolean)
}

const daysAtEnd = /^(.*\S)\s+(\d{1,3})(?:\s*(?:tage?|days?))?$/i
const unitsAtEnd = new RegExp(String.raw`^(.*\S)\s+(\d{1,4})(?:[.,]0+)?(\s*${units})?$`, 'i')

/**
 * "2 Battery 3 5 10,00 150,00", copied out of a PDF: where single blanks part the columns, the quantity and the days stand at the
 * end of the name. The sum of the line tells them from the number of a model.
 */
function splitCounts(
  item: { name: string; quantity: number | null },
  [rate = 0, total = 0]: readonly number[],
): { name: string; quantity: number | null } {
  const isSum = (...counts: number[]) =>
    roundMoney(counts.reduce((sum, count) => sum * count, rate)) === total
  const { name, quantity } = item
  const [, withUnits = '', days = ''] = daysAtEnd.exec(name) ?? []
  if (!total || (quantity !== null && isSum(quantity))) return item
  if (quantity !== null && isSum(quantity, Number(days))) return { name: withUnits, quantity }
  const [, first = '', count = ''] = unitsAtEnd.exec(withUnits) ?? []
  if (first && isSum(Number(count), Number(days))) return { name: first, quantity: Number(count) }
  const [, bare = '', units = '', isNamed] = unitsAtEnd.exec(name) ?? []
  return (isNamed || Number(units) > 1) && isSum(Number(units))
    ? { name: bare, quantity: Number(units) }
    : item
}

/** "3  90" are three days at ninety, and so are "90  3": only their sizes tell which is which. */
const areDaysFirst = (first: number, second: number) => first <= second

/** Whether the last number is what all others make, with the pieces that stand elsewhere. */
function isProduct(numbers: readonly string[], pieces = 1): boolean {
  const amounts = numbers.map((text) => amountOf(text) ?? 0)
  return roundMoney(amounts.slice(0, -1).reduce((sum, amount) => sum * amount, pieces)) === amounts.at(-1)
}

/** "8,00  3,00  10,00  240,00": some programs write decimals also for pieces and days. */
function withPlainCounts(numbers: readonly string[], quantity: number | null): string[] {
  if (numbers.length < 3 || !isProduct(numbers, quantity ?? 1)) return [...numbers]
  const daysPlace = quantity === null ? 1 : 0
  const [days = 0, rate = 0, ...sums] = numbers.slice(daysPlace).map((text) => amountOf(text) ?? 0)
  const isCount = (place: number) =>
    place < daysPlace || (place === daysPlace && sums.length > 0 && areDaysFirst(days, rate))
  return numbers.map((text, place) => (isCount(place) ? text.replace(/[.,]00?$/, '') : text))
}

/**
 * "Tripod  2  38,00": the column in which a line with a price has its number of pieces behind the name. Where that stands in
 * front, days follow the name.
 */
export function countColumnOf(line: string): number | undefined {
  const cells = cellsOf(line)
  const name = cells.findIndex((cell) => /\p{L}{2}/u.test(cell))
  const isCountedBefore =
    cells.slice(0, name).some((cell) => wholeNumber.test(cell)) ||
    leadingQuantity.test(line) ||
    /^\d+\s/.test(cells[name] ?? '')
  const column = cells.findIndex((cell, index) => index > name && cell)
  const isCounted =
    !isCountedBefore &&
    wholeNumber.test(cells[column] ?? '') &&
    /\d[.,]\d\d\D*$/.test(columnsOf(line).at(-1) ?? '')
  return isCounted ? column : undefined
}

/** When a single number behind a name, without cents, is one of pieces and no price. */
export interface BarePieces {
  /** The columns in which other lines have theirs. */
  columns: ReadonlySet<number | undefined>
  /** Any higher number is a price. */
  most: number
}

export function readItem(line: string, pieces?: BarePieces): QuoteItem | null {
  const isDaily = /(?:\/|pro |per |je )\s*(?:tag|day)\b/i.test(line)
  const columns = columnsOf(line.replace(/(?:\/|pro |per |je )\s*(?:tag|day)\b/gi, ' ').trim())
  let quantity: number | null = null
  let name = ''
  const behindName: string[] = []
  for (const column of columns) {
    const counted = quantityColumn.exec(column)
    if (unitColumn.test(column)) continue
    const leading = name ? null : leadingQuantity.exec(column.replace(/^\d{1,3}[.)]\s+/, ''))
    if (/^[-−]?\d+(?:[.,]\d+)?\s*%$/.test(column)) continue // a discount or a tax, which the sum has
    if (counted) quantity = Number(counted[1])
    else if (leading) {
      quantity = Number(leading[1])
      name = column.replace(/^\d{1,3}[.)]\s+/, '').slice(leading[0].length)
    } else if (money.test(column) || /^\d{1,3}[.)]$/.test(column)) {
      // Before the name stand the position and the quantity, the latter last.
      if (name) behindName.push(column)
      else if (/^\d{1,4}(?:[.,]00?)?$/.test(column)) quantity = Number.parseInt(column, 10)
    } else if (!name) name = column
    else if (column.replace(dayWords, '')) name += `, ${column}`
  }
  const [, written = '', bareName = ''] = /^(\d{1,3})\s+(\D.*)$/.exec(name) ?? []
  // "4 Card\t3\t10,00\t120,00": behind the name stand the days.
  if (quantity === null && written && behindName.length === 3 && isProduct(behindName, Number(written)))
    [quantity, name] = [Number(written), bareName]
  const numbers = withPlainCounts(behindName, quantity)
  // "Tripod  2  38,00  76,00": the quantity may follow the name.
  const [count = ''] = numbers
  const isBareCount =
    !!pieces &&
    /^\d{1,2}$/.test(count) &&
    Number(count) <= pieces.most &&
    pieces.columns.has(cellsOf(line).lastIndexOf(count))
  const isCount = numbers.length > 1 ? wholeNumber.test(count) : isBareCount
  if (quantity === null && isCount) quantity = Number(numbers.shift())
  // "Tripod  2  5  38,00  380,00": before the prices stand the days.
  const [days = '', ...prices] = numbers
  const [rate = 0, total] = prices.map(amountOf)
  const isSum = total === roundMoney((rate ?? 0) * Number(days) * (quantity ?? 1))
  // "750  2.5  1875": such a number is no price either.
  const areBothPlain = isSum && /^\d{1,4}(?:[.,]\d)?$/.test(prices[0] ?? '')
  const areDays = areBothPlain
    ? areDaysFirst(Number(days), rate ?? 0)
    : prices.some((price) => !wholeNumber.test(price))
  if (wholeNumber.test(days) && areDays) numbers.shift()
  if (quantity === null && written) [quantity, name] = [Number(written), bareName]
  const amounts = numbers.map(amountOf).filter((amount) => amount !== null)
  if (amounts.length === 2) ({ name, quantity } = splitCounts({ name, quantity }, amounts))
  if (!/\p{L}/u.test(name.replace(dayWords, '')) || (quantity === null && !amounts.length)) return null
  const isSingle = amounts.length === 1
  return {
    name: name.trim().replace(/,$/, ''),
    quantity: quantity ?? 1,
    dailyRate: amounts.length > 1 || (isSingle && isDaily) ? (amounts[0] ?? null) : null,
    lineTotal: isSingle && isDaily ? null : (amounts.at(-1) ?? null),
  }
}
