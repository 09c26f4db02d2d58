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
export const units = String.raw`(?:x|×|stk\.?|stück|st\.|pcs\.?|pc\.?|pieces?|units?|ea\.?)`
export const leadingQuantity = new RegExp(String.raw`^(\d{1,4})\s*${units}(?=[\s\t]|$)\s*`, 'i')

/** Reads both "1.250,00" and "1,250.00": a single mark before three digits parts thousands. */
export const amountOf = (text: string): number | null =>
  readNumber(text, text.includes(',') && !text.includes('.') ? 'en' : 'de') ?? null

/** Columns are parted by tabs, bars, semicolons or several blanks. Some may be empty. */
export const cellsOf = (line: string): string[] =>
  line.split(/\t|\s*[|;]\s*|\s{2,}/).map((column) => column.trim())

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
