/*
 * Writes the strength of a diopter and a magnification as short texts.
 */
import { numberFormat } from '@/shared/utils/numberFormat'

const fractions: Readonly<Record<string, string>> = { 0.25: '¼', 0.5: '½' }

/**
 * The number is looked up as a string key: 0.5 gives "+½", while 2 has no entry and gives "+2".
 */
export const strengthText = (strength: number): string => `+${fractions[strength] ?? strength}`

/** "1:5.3", and from life size on "1.2:1". */
export function ratioText(magnification: number, locale: string): string {
  const format = numberFormat(locale, { minimumFractionDigits: 1, maximumFractionDigits: 1 })
  return magnification < 1 ? `1:${format.format(1 / magnification)}` : `${format.format(magnification)}:1`
}
