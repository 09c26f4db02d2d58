import { numberFormat } from './numberFormat'

/** Grams as people say them: "450 g", "0.66 kg", "12.4 kg". */
export function formatWeight(grams: number, locale?: string): string {
  const isHeavy = Math.abs(grams) >= 500
  const value = isHeavy ? grams / 1000 : grams
  const maximumFractionDigits = isHeavy ? (value < 10 ? 2 : 1) : 0
  return `${numberFormat(locale, { maximumFractionDigits }).format(value)} ${isHeavy ? 'kg' : 'g'}`
}
