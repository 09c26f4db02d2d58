import { roundMoney } from '@common/money'
import type { QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'
import { amountOf, cellsOf, columnsOf, leadingQuantity, money, units, wholeNumber } from './offerColumns'

const unitColumn = new RegExp(`^${units}$`, 'i')
const quantityColumn = new RegExp(String.raw`^(\d{1,4})(?:[.,]0+)?\s*${units}$`, 'i')
/** "4 Tage" */
const dayWords = /^(?:\d+\s*)?(?:tage?|days?)$/i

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

/** "8 Panel", and "8 4x4 Floppy" */
const piecesInFront = /^(\d{1,3})\s+((?:\D|\d+x\d).*)$/i

/** When a single number behind a name, without cents, is one of pieces and no price. */
export interface BarePieces {
  /** The columns in which other lines have theirs. */
  columns: ReadonlySet<number | undefined>
  /** Any higher number is a price. */
  most: number
}

/** What a line says, and the numbers behind its name that nobody has told apart yet. */
interface PartlyRead {
  name: string
  quantity: number | null
  numbers: readonly string[]
}

const perDay = /(?:\/|pro |per |je )\s*(?:tag|day)\b/gi
const percentage = /^[-−]?\d+(?:[.,]\d+)?\s*%$/
const position = /^\d{1,3}[.)]$/
const positionInFront = /^\d{1,3}[.)]\s+/

function readColumns(columns: readonly string[]): PartlyRead {
  let quantity: number | null = null
  let name = ''
  const numbers: string[] = []
  for (const column of columns) {
    // A discount or a tax is in the sum already.
    if (unitColumn.test(column) || percentage.test(column)) continue
    const withoutPosition = column.replace(positionInFront, '')
    const [counted, pieces] = leadingQuantity.exec(withoutPosition) ?? []
    const [, piecesAlone] = quantityColumn.exec(column) ?? []
    if (piecesAlone) quantity = Number(piecesAlone)
    else if (!name && counted) {
      quantity = Number(pieces)
      name = withoutPosition.slice(counted.length)
    } else if (money.test(column) || position.test(column)) {
      // Before the name stand the position and the quantity, the latter last.
      if (name) numbers.push(column)
      else if (/^\d{1,4}(?:[.,]00?)?$/.test(column)) quantity = Number.parseInt(column, 10)
    } else if (!name) name = column
    else if (column.replace(dayWords, '')) name += `, ${column}`
  }
  return { name, quantity, numbers }
}

function withPiecesInFront(item: PartlyRead): PartlyRead {
  const [, pieces, name = ''] = piecesInFront.exec(item.name) ?? []
  return item.quantity === null && pieces ? { ...item, name, quantity: Number(pieces) } : item
}

/** "Tripod  2  38,00  76,00": the quantity may follow the name. */
function withPiecesBehind(item: PartlyRead, line: string, pieces: BarePieces | undefined): PartlyRead {
  const [count = '', ...numbers] = item.numbers
  const isBareCount =
    !!pieces &&
    /^\d{1,2}$/.test(count) &&
    Number(count) <= pieces.most &&
    pieces.columns.has(cellsOf(line).lastIndexOf(count))
  const isCount = numbers.length ? wholeNumber.test(count) : isBareCount
  return item.quantity === null && isCount ? { ...item, quantity: Number(count), numbers } : item
}

/** "Tripod  2  5  38,00  380,00": before the prices stand the days. */
function withoutDays(item: PartlyRead): PartlyRead {
  const [days = '', ...prices] = item.numbers
  const [rate, total] = prices.map(amountOf)
  const isSum = total === roundMoney((rate ?? 0) * Number(days) * (item.quantity ?? 1))
  // "750  2.5  1875": such a number is no price either.
  const areBothPlain = isSum && /^\d{1,4}(?:[.,]\d)?$/.test(prices[0] ?? '')
  const areDays = areBothPlain
    ? areDaysFirst(Number(days), rate ?? 0)
    : prices.some((price) => !wholeNumber.test(price))
  return wholeNumber.test(days) && areDays ? { ...item, numbers: prices } : item
}

/** Reads a line of an offer: first what its columns say, then what each number behind the name must be. */
export function readItem(line: string, pieces?: BarePieces): QuoteItem | null {
  const columns = readColumns(columnsOf(line.replace(perDay, ' ').trim()))
  const counted = withPiecesInFront(columns)
  // "4 Card\t3\t10,00\t120,00": where the number in front makes the sum right, days follow the name, and no pieces.
  const isCountedInFront = columns.numbers.length === 3 && isProduct(columns.numbers, counted.quantity ?? 1)
  const begun = isCountedInFront ? counted : columns
  const plain = { ...begun, numbers: withPlainCounts(begun.numbers, begun.quantity) }
  const item = withPiecesInFront(withoutDays(withPiecesBehind(plain, line, pieces)))

  const amounts = item.numbers.map(amountOf).filter((amount) => amount !== null)
  const { name, quantity } = amounts.length === 2 ? splitCounts(item, amounts) : item
  if (!/\p{L}/u.test(name.replace(dayWords, '')) || (quantity === null && !amounts.length)) return null
  const [first = null] = amounts
  const isDailyAlone = amounts.length === 1 && line.search(perDay) >= 0
  return {
    name: name.trim().replace(/,$/, ''),
    quantity: quantity ?? 1,
    dailyRate: amounts.length > 1 || isDailyAlone ? first : null,
    lineTotal: isDailyAlone ? null : (amounts.at(-1) ?? null),
  }
}
