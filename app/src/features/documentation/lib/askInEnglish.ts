import { withoutFillers } from '@/shared/utils/searchUtils'
import { germanStem } from './germanStem'
import { type GuideIndex, stemsOf } from './guideIndex'

/** English words for German ones, by their stems. */
export type GermanWords = ReadonlyMap<string, string>

/** Guides name some things in German, too: a "Rechnung" now and then, and invoices all the time. */
const moreOften = 4

/** "Wie lösche ich ein Projekt?" becomes "delete project", as far as the guides have these words. */
export function askInEnglish(question: string, words: GermanWords, { counts }: GuideIndex): string {
  const countOf = (text: string) => Math.min(...stemsOf(text).map((stem) => counts.get(stem) ?? 0))
  // "druckt" and "drucken" are one word, "Projekt" and "Projekte" as well.
  const find = (word: string) => words.get(germanStem(word)) ?? words.get(germanStem(word.replace(/t$/, '')))
  const inEnglish = (word: string) => {
    const whole = find(word)
    if (whole) return whole
    // German writes two words as one.
    for (let end = 3; end < word.length - 3; end++) {
      const first = word.slice(0, end)
      const last = find(word.slice(end))
      if (last && (find(first) || countOf(first))) return `${find(first) ?? first} ${last}`
    }
    return word
  }
  return withoutFillers(question).replace(/\p{L}{3,}/gu, (word) => {
    const english = inEnglish(word)
    return countOf(english) > moreOften * countOf(word) ? english : word
  })
}
