import { roundMoney } from '@common/money'
import { dashForCents, readNumber } from './readAmount'

export type DecimalSign = ',' | '.'

const signs: Readonly<Record<string, string>> = { '€': 'EUR', $: 'USD', '£': 'GBP', '¥': 'JPY' }
const currencyText = /[€$£¥]|(?<![A-Za-z])[A-Z]{3}(?![A-Za-z])/g

/** "EUR" of "€" and "eur"; a code stays one. */
export function currencyCode(text: string): string {
  const code = text.trim().toUpperCase()
  return signs[code] ?? code
}

/**
 * An amount as banks and other programs write it: "1.234,56", "-15.00 €", "EUR 50,00", "(123,45)", "12,00-". Null for
 * what is none. A single mark before three digits parts thousands, unless the column says otherwise (`decimalSignOf`).
 */
export function parseAmount(
  text: string | null | undefined,
  defaultCurrency = 'EUR',
  decimalSign?: DecimalSign | null,
): { amount: number; currency: string } | null {
  const [named = ''] = text?.match(currencyText) ?? []
  const bare = (text ?? '')
    .replace(currencyText, '')
    .replace(dashForCents, '')
    .replace(/[\s'’]/g, '')
  const [, open, before, digits = '', after, close] =
    /^(\()?([+\-−–])?(\d[\d.,]*|[.,]\d+)([-−–])?(\))?$/.exec(bare) ?? []
  if (!digits || !!open !== !!close) return null
  const sign = decimalSign ?? (/^\d{1,3},\d{3}$/.test(digits) ? '.' : ',')
  const number = readNumber(digits, sign === ',' ? 'de' : 'en')
  if (number === undefined) return null
  const isNegative = !!open || !!after || (!!before && before !== '+')
  return {
    amount: roundMoney(isNegative ? 0 - number : number),
    currency: currencyCode(named) || defaultCurrency,
  }
}

/** What parts the cents in a column, told by the first amount that leaves no doubt: "-1.450" stands beside "-3,5". */
export function decimalSignOf(column: Iterable<string>): DecimalSign | null {
  for (const text of column) {
    const marks: string[] = text.match(/[.,]/g) ?? []
    const last = marks.at(-1) as DecimalSign | undefined
    if (!last) continue
    const other = last === ',' ? '.' : ','
    if (marks.length > 1) return marks.includes(other) ? last : other
    const isGrouping = /(^|\D)[1-9]\d{0,2}[.,]\d{3}(\D|$)/.test(text)
    if (!isGrouping) return last
  }
  return null
}
