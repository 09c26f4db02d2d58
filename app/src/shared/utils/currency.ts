/*
 * Writes amounts of money with the sign behind them, in the currency of the user unless the caller
 * names another. That currency is module state, so a change affects later calls but not texts
 * already written. Signs are looked up once and then kept for both exported formatters.
 */
import { roundMoney } from '@common/money'
import { getFormattingLocale, numberFormat } from './numberFormat'

export { setFormattingLocale } from './numberFormat'

let userCurrency = 'EUR'

/** Follows the user's preference `currency`. */
export function setUserCurrency(code: unknown): void {
  // Only blank or non-text values fall back to EUR; " usd " becomes "USD", but an unknown code is
  // kept.
  userCurrency = typeof code === 'string' && code.trim() ? code.trim().toUpperCase() : 'EUR'
}

export const getUserCurrency = (): string => userCurrency

const signs = new Map<string, string>()

/** Found once: that takes longer than writing an amount. */
function findSign(locale: string, currency: string, currencyDisplay: 'symbol' | 'narrowSymbol'): string {
  // The display style is part of the key because the signs can differ, such as "US$" and "$".
  const key = `${locale} ${currency} ${currencyDisplay}`
  const sign =
    signs.get(key) ??
    numberFormat(locale, { style: 'currency', currency, currencyDisplay })
      .formatToParts(0)
      .find(({ type }) => type === 'currency')?.value ??
    currency
  signs.set(key, sign)
  return sign
}

/** "€", or the letters of a currency without a sign. */
export const getCurrencySign = (locale: string, currency = userCurrency): string =>
  findSign(locale, currency, 'narrowSymbol')

interface CurrencyOptions {
  decimals?: number
  showSymbol?: boolean
  locale?: string
}

/** "2,055.00 €": the sign stands behind the amount in every language, as in columns of figures. */
export function formatCurrency(
  amount: number | null | undefined,
  currency?: string | null,
  { decimals = 2, showSymbol = true, locale }: CurrencyOptions = {},
): string {
  const isNumber = typeof amount === 'number' && !Number.isNaN(amount)
  // Without a symbol a missing amount is a bare "0", whatever `decimals` says; with one it goes on
  // as zero.
  if (!isNumber && !showSymbol) return '0'
  const value = isNumber ? roundMoney(amount, decimals) : 0
  const code = currency || getUserCurrency()
  const language =
    locale ??
    getFormattingLocale() ??
    (typeof navigator === 'undefined' ? undefined : navigator.language) ??
    'en-US'
  try {
    const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals }
    const number = numberFormat(language, digits).format(value)
    return showSymbol ? `${number}\u00a0${findSign(language, code, 'symbol')}` : number
  } catch {
    // Intl throws for a code that is not three letters, so 12.5 in "EURO" still comes out as
    // "12.50 EURO".
    return showSymbol ? `${value.toFixed(decimals)} ${code}` : value.toFixed(decimals)
  }
}
