import { roundMoney } from '@common/money'
import { numberFormat } from './numberFormat'

/** "45,-" and "45.–": the dash stands for no cents. */
export const dashForCents = /[.,]\s?[-−–—]+(?![-−–—\d])/g

/** "1.234.567", and "12,34,567" as in India. */
const grouped = /^[+-]?\d+(?:[.,]\d{2,3})*[.,]\d{3}$/

/**
 * A number as people type it: "1,234.50", "1.234,50", "1 234,5", "€ 12". A single mark before three digits parts
 * thousands where the language does it so, as in "12,080". Undefined for what is no number, such as "2,100.351,000" and
 * "18.5018.50": there somebody has typed beside the old figure.
 */
export function readNumber(text: string, locale: string): number | undefined {
  const bare = text
    .replace(dashForCents, '')
    .replace(/[\s'’]|[^\d.,+\-−]/g, '')
    .replace('−', '-')
  const marks: string[] = bare.match(/[.,]/g) ?? []
  const last = marks.at(-1) ?? ''
  const isMixed = new Set(marks).size > 1
  if (isMixed && marks.indexOf(last) < marks.length - 1) return undefined
  const groupMark = locale.startsWith('de') ? '.' : ','
  const isGrouping =
    !isMixed && (marks.length > 1 || (last === groupMark && /^[+-]?[1-9]\d{0,2}[.,]\d{3}$/.test(bare)))
  const decimals = last && !isGrouping ? bare.lastIndexOf(last) : bare.length
  const whole = bare.slice(0, decimals)
  if (/[.,]/.test(whole) && !grouped.test(whole)) return undefined
  const number = Number(`${whole.replace(/[.,]/g, '') || '0'}.${bare.slice(decimals + 1) || '0'}`)
  return /\d/.test(bare) && Number.isFinite(number) ? number : undefined
}

/** Reads a typed amount, rounded to whole cents. */
export function readAmount(text: string, locale: string): number | undefined {
  const number = readNumber(text, locale)
  return number === undefined ? undefined : roundMoney(number)
}

/** "12,080", "12,080.50" or "−300": cents only where there are some. */
export function formatAmount(amount: number, locale: string): string {
  const value = roundMoney(amount)
  const minimumFractionDigits = Number.isInteger(value) ? 0 : 2
  return numberFormat(locale, { minimumFractionDigits, maximumFractionDigits: 2 })
    .format(value)
    .replace('-', '−')
}

const written = (amount: number, locale: string, maximumFractionDigits: number) =>
  numberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits }).format(amount).replace('-', '−')

/** "4,800.00": columns of money always have their cents. */
export const formatSum = (amount: number, locale: string): string => written(roundMoney(amount), locale, 2)

/** What stands behind a sum: "€", else the letters, as several currencies share a sign. */
export const currencyUnit = (currency = 'EUR'): string => (currency === 'EUR' ? '€' : currency)

/** The decimals of a price: a kilometre may cost 0.305. */
export const priceDecimals = 4
export const formatPrice = (price: number, locale: string): string => written(price, locale, priceDecimals)
