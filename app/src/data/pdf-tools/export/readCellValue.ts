import { dayMs } from '@common/wallTime'
import type { DecimalSign } from '@/shared/utils/parseAmount'
import { readNumber } from '@/shared/utils/readAmount'

export interface CellNumber {
  value: number
  /** The number's format as spreadsheets write it, so that the cell looks as it did. */
  format: string
}

const currency = '[€$£¥]|EUR|USD|GBP|CHF'
const amount = new RegExp(
  `^([-−–+])?\\s?(${currency})?\\s?([-−–+])?\\s?(\\d[\\d.,'’\\s]*?)\\s?(${currency}|%|[×x])?$`,
)
/** Less than 0 as books write it, "45,90-" and "(45.90)", and as banks do: "45,90 S" went out, "45,90 H" came in. */
const bookForm = /^(?:(.*[.,]\d\d.*?)\s?([-−–SH])|\((.*[.,]\d\d.*)\))$/
/** "1.234.567,89" and "12,5", but no version, telephone number or "0049". */
const plain = /^(?!0\d)(\d+([.,]\d+)?|\d{1,3}(([.,'’\s])\d{3})(\4\d{3})*([.,]\d+)?)$/
const mostDigits = 15

/** Days since the first that spreadsheets know. */
const serialOf = (year: number, month: number, day: number): number | null => {
  const date = new Date(Date.UTC(year, month - 1, day))
  const isReal = date.getUTCMonth() === month - 1 && date.getUTCDate() === day
  return isReal && year >= 1901 ? date.getTime() / dayMs + 25_569 : null
}

/** Dates that can be read in one way only: "24.12.2026", "2026-12-24", "12/24/2026". */
function readDate(text: string): CellNumber | null {
  const [, ...parts] =
    /^(?:(\d{4})-(\d\d)-(\d\d)|(\d{1,2})\.(\d{1,2})\.(\d{4})|(\d{1,2})\/(\d{1,2})\/(\d{4}))$/.exec(text) ?? []
  const [isoYear, isoMonth, isoDay, day, month, year, first, second, lastYear] = parts.map(Number)
  const made = (serial: number | null, format: string) => (serial === null ? null : { value: serial, format })
  if (isoYear) return made(serialOf(isoYear, isoMonth ?? 0, isoDay ?? 0), 'yyyy-mm-dd')
  if (year) return made(serialOf(year, month ?? 0, day ?? 0), 'dd.mm.yyyy')
  if (!lastYear || !first || !second) return null
  if (first > 12) return made(serialOf(lastYear, second, first), 'dd/mm/yyyy')
  return second > 12 ? made(serialOf(lastYear, first, second), 'mm/dd/yyyy') : null
}

/** "10 Tage" and "1 Tag": a column that counts one thing. Null where it doesn't. */
export function findUnits(column: readonly string[]): RegExp | null {
  const units = column.flatMap((text) => /^\d[\d.,]*\s?(\p{L}{1,8}\.?)$/u.exec(text)?.[1] ?? [])
  const different = [...new Set(units)]
  const isOne = different.every((unit) => unit.slice(0, 2) === different[0]?.slice(0, 2))
  return units.length > 1 && units.length > column.length * 0.5 && isOne ? /\s?\p{L}+\.?$/u : null
}

/** What a cell counts; null for words, and for what could mean two things. */
export function readCellValue(text: string, sign: DecimalSign | null): CellNumber | null {
  const date = readDate(text)
  if (date) return date
  const [isBooked, signed, mark, bracketed] = bookForm.exec(text) ?? []
  const [, minus, before = '', innerMinus, digits = '', after = ''] =
    amount.exec(signed ?? bracketed ?? text) ?? []
  if (!plain.test(digits) || digits.replace(/\D/g, '').length > mostDigits) return null
  // Where nothing says how numbers are written, three digits behind a single mark are thousands.
  const decimal = sign ?? (/^[1-9]\d{0,2},\d{3}$/.test(digits) ? '.' : ',')
  const number = readNumber(digits, decimal === ',' ? 'de' : 'en')
  if (number === undefined) return null
  const [, decimals = ''] = /[.,](\d+)$/.exec(digits) ?? []
  const hasDecimals =
    decimals !== '' && !Number.isInteger(number) ? true : /[.,]0+$/.test(digits) && decimals.length !== 3
  const isGrouped = /\d[.,'’\s]\d{3}(\D|$)/.test(digits) && number >= 1000
  const shape = `${isGrouped ? '#,##0' : '0'}${hasDecimals ? `.${'0'.repeat(decimals.length)}` : ''}`
  const isNegative = isBooked ? mark !== 'H' : /[-−–]/.test(`${minus}${innerMinus}`)
  const value = (isNegative ? -1 : 1) * number
  if (after === '%') return { value: value / 100, format: `${shape}%` }
  const unit = (own: string, space: string) =>
    own ? `${space && !/^[×x]$/.test(own) ? ' ' : ''}"${own}"` : ''
  const front = before ? `"${before}"${before.length > 1 ? ' ' : ''}` : ''
  return { value, format: `${front}${shape}${unit(after, ' ')}` }
}
