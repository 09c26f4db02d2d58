import { damerauLevenshtein, isFiller, normalizeSearchText, phoneticMatch } from '@/shared/utils/searchUtils'
import { stemOf } from './wordStems'

/** The words of a language, the frequent ones first, and their stems. */
export interface Vocabulary {
  words: readonly string[]
  stems: ReadonlySet<string>
}

export function vocabularyOf(texts: readonly string[]): Vocabulary {
  const counts = new Map<string, number>()
  for (const word of normalizeSearchText(texts.join(' ')).match(/\p{L}{3,}/gu) ?? [])
    counts.set(word, (counts.get(word) ?? 0) + 1)
  const words = [...counts].sort((a, b) => b[1] - a[1]).map(([word]) => word)
  return { words, stems: new Set(words.map(stemOf)) }
}

const shortestPart = 5
const longWord = 7

/** German makes new words of old ones: "Objektivkoffer" is no typing error. */
const isCompound = (word: string, words: readonly string[]) =>
  words.some((end) => end.length >= shortestPart && word.length > end.length + 2 && word.endsWith(end))

const withoutDoubles = (word: string) => word.replace(/(.)\1/gu, '$1')

/** The known word that was probably meant: one letter is wrong, or it sounds the same, or two are in a long word. */
export function spellWord(word: string, { words, stems }: Vocabulary): string {
  const typed = normalizeSearchText(word)
  if (typed.length < 3 || isFiller(word) || stems.has(stemOf(typed)) || isCompound(typed, words)) return word
  const mostErrors = typed.length < longWord ? 1 : 2
  const single = withoutDoubles(typed)
  let best = word
  let lowest = Number.POSITIVE_INFINITY
  for (const known of words) {
    const errors = damerauLevenshtein(known, typed, mostErrors)
    const isClose = errors <= mostErrors || (typed.length > 3 && phoneticMatch(known, typed))
    if (!isClose) continue
    // A letter too few or too many in a pair is the commonest error, a wrong first letter the rarest.
    const cost =
      errors -
      (withoutDoubles(known) === single ? 0.5 : 0) +
      (known[0] === typed[0] ? 0 : 1.5) +
      (isFiller(known) ? 0.5 : 0)
    if (cost >= lowest) continue
    best = known
    lowest = cost
  }
  return best
}
