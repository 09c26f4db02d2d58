import { getFormattingLocale, numberFormat } from './numberFormat'

/** Reads "1.5" and "1,5"; undefined for what is no number. */
export function readQuantity(text: string): number | undefined {
  const number = Number(text.trim().replace(',', '.'))
  return text.trim() && Number.isFinite(number) ? number : undefined
}

/** "1.5", in German "1,5": without marks between thousands, so that it can be read again. */
export const formatQuantity = (value: unknown, locale = getFormattingLocale() ?? 'en'): string =>
  typeof value === 'number' && !Number.isInteger(value)
    ? numberFormat(locale, { useGrouping: false, maximumFractionDigits: 3 }).format(value)
    : String(value)
