import type { Style } from 'pdfmake/interfaces'

export type PdfRun = Style & { text: string }

// What the two fonts can show. Everything else would print as an empty box.
const shown =
  '\\t\\n\\r\\u0020-\\u007E\\u00A0-\\u024F\\u0384-\\u0386\\u0388-\\u03CE\\u0400-\\u045F\\u048A-\\u04F9\\u2013-\\u2015\\u2018-\\u201A\\u201C-\\u201E\\u2020-\\u2022\\u2026\\u2030\\u2039\\u203A\\u2044\\u20AC\\u2116\\u2122\\u2126\\u2153-\\u215E\\u2211\\u2212\\u221A\\u221E\\u2248\\u2260\\u2264\\u2265'
const symbols =
  '\\u1E9E\\u2032-\\u2035\\u2190-\\u2199\\u21D0\\u21D2\\u21D4\\u25A0-\\u25FF\\u2600-\\u2612\\u26A0\\u26A1\\u2713-\\u2718'

/** Families that are fetched only where a text needs them, for signs that the usual ones lack. */
const asianSigns = {
  NotoSansSC:
    '\\u2460-\\u24FF\\u2E80-\\u2FDF\\u3001-\\u318F\\u31A0-\\u4DBF\\u4E00-\\u9FFF\\uF900-\\uFAFF\\uFE30-\\uFE4F\\uFF01-\\uFFEE',
  NotoSansKR: '\\u1100-\\u11FF\\uAC00-\\uD7A3',
} as const
export type AsianFamily = keyof typeof asianSigns
const asianFamilies = Object.keys(asianSigns) as AsianFamily[]

/** The families for Chinese and Japanese, and for Korean, that a text needs. */
export const findAsianFamilies = (text: string): AsianFamily[] =>
  asianFamilies.filter((family) => new RegExp(`[${asianSigns[family]}]`).test(text))

/** How a text is split, by the families that are there. */
function makePatterns(families: readonly AsianFamily[]) {
  const classes = [shown, symbols, ...families.map((family) => asianSigns[family])]
  return {
    runs: new RegExp(classes.map((signs) => `[${signs}]+`).join('|'), 'gu'),
    missing: new RegExp(`( ?)([^${classes.join('')}]+)(?=( ?))`, 'gu'),
    fonts: [
      [new RegExp(`^[${symbols}]`, 'u'), 'NotoSans'],
      ...families.map((family) => [new RegExp(`^[${asianSigns[family]}]`, 'u'), family] as const),
    ] as const,
  }
}
const usualPatterns = makePatterns([])
const known = new Map<string, typeof usualPatterns>()
function patternsFor(families: readonly AsianFamily[]): typeof usualPatterns {
  if (!families.length) return usualPatterns
  const key = families.join()
  const patterns = known.get(key) ?? makePatterns(families)
  known.set(key, patterns)
  return patterns
}

const usualWord = 30
const findLongWords = (longestWord: number) => new RegExp(`([^\\s-]{${longestWord + 1},})`)

/** Signs that no font has, as their plain letters ("ễ" as "e"); the others go, with one of the blanks around them. */
const replaceMissing = (_: string, before: string, signs: string, after: string): string => {
  const letters = signs.normalize('NFKD').match(usualPatterns.runs)?.join('') ?? ''
  return letters || !after ? before + letters : ''
}

const usualSigns = new RegExp(`^[${shown}]*$`)

/** Whether Ubuntu alone has every sign of a text. */
export const hasUsualSigns = (text: string): boolean => usualSigns.test(text)

/** Whether `pdfRuns` has anything to do about a text. */
export const needsRuns = (text: string, longestWord = usualWord): boolean =>
  !hasUsualSigns(text) || (text.length > longestWord && findLongWords(longestWord).test(text))

/** The text, or nothing when no sign of it has a font: a name in Chinese would leave an empty place. */
export const printableText = (value: unknown): string => {
  const text = String(value ?? '').trim()
  return hasUsualSigns(text) || pdfRuns(text).some((run) => run.text.trim()) ? text : ''
}

/** Signs that look like others, by these. */
const tidySigns = (text: string): string =>
  text
    .normalize('NFC')
    .replace(/[\u2000-\u200A\u202F\u205F\u3000]/g, ' ')
    .replace(/[\u2010-\u2012]/g, '-')
    .replace(/[\u2219\u22C5]/g, '·')
    .replace(/[\u2217\u223C\u22EF]/g, (sign) => ({ '\u2217': '*', '\u223C': '~' })[sign] ?? '…')

/** The signs that `pdfRuns` leaves out, without those that nobody sees. */
export const findLostSigns = (text: string, families: readonly AsianFamily[] = []): string =>
  Array.from(tidySigns(text).matchAll(patternsFor(families).missing), ([, , signs = '']) =>
    replaceMissing('', '', signs, ' ') ? '' : signs,
  )
    .join('')
    .replace(/[\p{C}\p{M}\p{Z}]/gu, '')

/** Texts that a paper prints without some of their letters, such as a name in Arabic or Chinese. */
export const unprintableAmong = (texts: readonly (string | null | undefined)[]): string[] =>
  texts.flatMap((text) => (text && /\p{L}/u.test(findLostSigns(text)) ? [text.trim()] : []))

/**
 * Splits a text into runs that each have a font with all their signs. Words of more than `longestWord` signs may
 * break anywhere: the generator would widen their column instead, beyond the edge of the page.
 */
export function pdfRuns(
  value: unknown,
  style: Style = {},
  longestWord = usualWord,
  families: readonly AsianFamily[] = [],
): PdfRun[] {
  const text = String(value ?? '')
  if (!text) return []
  if (!needsRuns(text, longestWord)) return [{ ...style, text }]
  const patterns = patternsFor(families)
  const clean = tidySigns(text).replace(patterns.missing, replaceMissing)
  const longWord = findLongWords(longestWord)
  return (clean.match(patterns.runs) ?? []).flatMap((run) =>
    run.split(longWord).flatMap((part, index): PdfRun[] => {
      if (!part) return []
      const font = patterns.fonts.find(([signs]) => signs.test(part))?.[1]
      const look = { ...style, ...(font && { font }) }
      if (index % 2 === 0) return [{ ...look, text: part }]
      // Its beginning goes to a new line as a whole: else "Film" and one letter would end the line before.
      const signs = Array.from(part)
      const beginning = signs.slice(0, longestWord - 1).join('')
      return [
        { ...look, text: beginning },
        { ...look, text: part.slice(beginning.length), wordBreak: 'break-all' },
      ]
    }),
  )
}
