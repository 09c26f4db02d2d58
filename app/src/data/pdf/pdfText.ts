import type { Style } from 'pdfmake/interfaces'

export type PdfRun = Style & { text: string }

// What the two fonts can show. Everything else would print as an empty box.
const shown =
  '\\t\\n\\r\\u0020-\\u007E\\u00A0-\\u024F\\u0384-\\u03CE\\u0400-\\u045F\\u048A-\\u04F9\\u2013-\\u2015\\u2018-\\u201A\\u201C-\\u201E\\u2020-\\u2022\\u2026\\u2030\\u2039\\u203A\\u2044\\u20AC\\u2116\\u2122\\u2126\\u2153-\\u215E\\u2211\\u2212\\u221A\\u221E\\u2248\\u2260\\u2264\\u2265'
const symbols =
  '\\u1E9E\\u2032-\\u2035\\u2190-\\u2199\\u21D0\\u21D2\\u21D4\\u25A0-\\u25FF\\u2600-\\u2612\\u26A0\\u26A1\\u2713-\\u2718'
const runsPattern = new RegExp(`[${shown}]+|[${symbols}]+`, 'gu')
const isSymbol = new RegExp(`^[${symbols}]`, 'u')
const isPlain = /^[\x20-\x7E\u00A0-\u00FF]*$/

/** Splits a text into runs that each have a font with all their signs; signs that no font has are left out. */
export function pdfRuns(value: unknown, style: Style = {}): PdfRun[] {
  const text = String(value ?? '')
  if (isPlain.test(text)) return text ? [{ ...style, text }] : []
  const clean = text
    .normalize('NFC')
    .replace(/[\u2000-\u200A\u202F\u205F\u3000]/g, ' ')
    .replace(/[\u2010-\u2012]/g, '-')
  return (clean.match(runsPattern) ?? []).map((run) => ({
    ...style,
    text: run,
    ...(isSymbol.test(run) && { font: 'NotoSans' }),
  }))
}
