import type { Style } from 'pdfmake/interfaces'

export type PdfRun = Style & { text: string }

// What the two fonts can show. Everything else would print as an empty box.
const shown =
  '\\t\\n\\r\\u0020-\\u007E\\u00A0-\\u024F\\u0384-\\u03CE\\u0400-\\u045F\\u048A-\\u04F9\\u2013-\\u2015\\u2018-\\u201A\\u201C-\\u201E\\u2020-\\u2022\\u2026\\u2030\\u2039\\u203A\\u2044\\u20AC\\u2116\\u2122\\u2126\\u2153-\\u215E\\u2211\\u2212\\u221A\\u221E\\u2248\\u2260\\u2264\\u2265'
const symbols =
  '\\u1E9E\\u2032-\\u2035\\u2190-\\u2199\\u21D0\\u21D2\\u21D4\\u25A0-\\u25FF\\u2600-\\u2612\\u26A0\\u26A1\\u2713-\\u2718'
const runsPattern = new RegExp(`[${shown}]+|[${symbols}]+`, 'gu')
const missingPattern = new RegExp(`( ?)([^${shown}${symbols}]+)(?=( ?))`, 'gu')
const isSymbol = new RegExp(`^[${symbols}]`, 'u')
const usualWord = 30
const isPlain = /^[\x20-\x7E\u00A0-\u00FF]*$/

/** Signs that no font has, as their plain letters ("ễ" as "e"); the others go, with one of the blanks around them. */
const replaceMissing = (_: string, before: string, signs: string, after: string): string => {
  const letters = signs.normalize('NFKD').match(runsPattern)?.join('') ?? ''
  return letters || !after ? before + letters : ''
}

/** Whether `pdfRuns` has anything to do about a text. */
export const needsRuns = (text: string): boolean => text.length > usualWord || !isPlain.test(text)

/** The text, or nothing when no sign of it has a font: a name in Chinese would leave an empty place. */
export const printableText = (value: unknown): string => {
  const text = String(value ?? '').trim()
  return isPlain.test(text) || pdfRuns(text).some((run) => run.text.trim()) ? text : ''
}

/**
 * Splits a text into runs that each have a font with all their signs. Words of more than `longestWord` signs may
 * break anywhere: the generator would widen their column instead, beyond the edge of the page.
 */
export function pdfRuns(value: unknown, style: Style = {}, longestWord = usualWord): PdfRun[] {
  const text = String(value ?? '')
  if (!text) return []
  const hasEverySign = isPlain.test(text)
  if (hasEverySign && text.length <= longestWord) return [{ ...style, text }]
  const clean = hasEverySign
    ? text
    : text
        .normalize('NFC')
        .replace(/[\u2000-\u200A\u202F\u205F\u3000]/g, ' ')
        .replace(/[\u2010-\u2012]/g, '-')
        .replace(missingPattern, replaceMissing)
  const longWord = new RegExp(`([^\\s-]{${longestWord + 1},})`)
  return (clean.match(runsPattern) ?? []).flatMap((run) =>
    run.split(longWord).flatMap((part, index): PdfRun[] => {
      if (!part) return []
      const isLong = index % 2 === 1
      return [
        {
          ...style,
          text: part,
          ...(isSymbol.test(part) && { font: 'NotoSans' }),
          ...(isLong && { wordBreak: 'break-all' }),
        },
      ]
    }),
  )
}
