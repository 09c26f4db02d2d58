import {
  damerauLevenshtein,
  isFiller,
  isPhoneticMatch,
  normalizeSearchText,
} from '@/shared/utils/searchUtils'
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
const longWord = 9

/** German makes new words of known ones: "Objektivkoffer" is no typing error, "Liferschein" is. */
const isCompound = (word: string, { words, stems }: Vocabulary) =>
  words.some(
    (end) =>
      end.length >= shortestPart &&
      word.endsWith(end) &&
      stems.has(stemOf(word.slice(0, -end.length).replace(/(?<=\p{L}{4})s$/u, ''))),
  )

/** The letters of a word, whatever their order: swapped and doubled ones are the commonest errors. */
const lettersOf = (word: string) => [...word.replace(/(.)\1/gu, '$1')].sort().join('')

const mostReadings = 2

/**
 * The known word that was probably meant: one letter is wrong, or it sounds the same, or two are in a long word. "Lgo" may
 * be "log" or "logo": both are asked for, and what stands beside them decides.
 */
export function spellWord(word: string, vocabulary: Vocabulary): string {
  const { words } = vocabulary
  const typed = normalizeSearchText(word)
  if (typed.length < 3 || isFiller(word) || vocabulary.stems.has(stemOf(typed))) return word
  if (isCompound(typed, vocabulary)) return word
  const mostErrors = typed.length < longWord ? 1 : 2
  const letters = lettersOf(typed)
  let readings = [word]
  // "Rech" is still being typed. "Frie" could be, too, but has the very letters of "frei".
  let lowest = words.some((known) => known.startsWith(typed)) ? 0.9 : Number.POSITIVE_INFINITY
  for (const known of words) {
    const errors = damerauLevenshtein(known, typed, 2)
    const isClose =
      errors <= mostErrors || (errors === 2 && typed.length > 3 && isPhoneticMatch(known, typed))
    if (!isClose) continue
    // Hardly anybody gets the first letter wrong, and small words are seldom what a question is about.
    const cost =
      errors -
      (lettersOf(known) === letters ? 0.5 : 0) +
      (known[0] === typed[0] ? 0 : 1.5) +
      (isFiller(known) ? 0.25 : 0)
    if (cost > lowest) continue
    readings = cost < lowest ? [known] : [...readings, known]
    lowest = cost
  }
  return readings.slice(0, mostReadings).join(' ')
}
