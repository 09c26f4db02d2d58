import { getFormattingLocale, numberFormat } from './numberFormat'
import { readNumber } from './readAmount'

/** Reads "1.5", "1,5" and, where thousands are parted so, "1,000"; undefined for what is no number. */
export const readQuantity = (text: string, locale = getFormattingLocale() ?? 'en'): number | undefined =>
  /[^\d\s.,+\-−]/.test(text) ? undefined : readNumber(text, locale)

/** "1.5", in German "1,5": without marks between thousands, so that it can be read again. */
export const formatQuantity = (value: unknown, locale = getFormattingLocale() ?? 'en'): string =>
  typeof value === 'number' && !Number.isInteger(value)
    ? numberFormat(locale, { useGrouping: false, maximumFractionDigits: 3 }).format(value)
    : String(value)

/** "86%", in German "86 %". */
export const formatPercent = (percent: number, locale = getFormattingLocale() ?? 'en'): string =>
  numberFormat(locale, { style: 'percent', maximumFractionDigits: 4 }).format(percent / 100)
