import { getDidYouMeanWord } from './didYouMeanWord'
import { normalizeSearchText, tokenizeSearchQuery } from './normalize'
import { isPhoneticMatch } from './phonetics'
import { damerauLevenshtein } from './similarity'
import { SYNONYM_SETS, writtenSynonyms } from './synonyms'

/** The words that occur in what can be found. */
export interface DidYouMeanCorpus {
  /** All words, normalised, with the frequent ones first. */
  words: readonly string[]
  /** Each normalised word as most people wrote it. */
  written: ReadonlyMap<string, string>
  /** All words in one text, to look a piece up. */
  text: string
}

/** How often each word stands there, by the ways in which it is written. */
export type WordCounts = ReadonlyMap<string, ReadonlyMap<string, number>>

const wordKey = (word: string) => normalizeSearchText(word.toLowerCase())

/** Counts the words of a text, or takes them out again. */
export function countWords(counts: Map<string, Map<string, number>>, text: string, step: 1 | -1): void {
  for (const word of text.match(/\p{L}{3,}/gu) ?? []) {
    const key = wordKey(word)
    const forms = counts.get(key) ?? new Map<string, number>()
    const count = (forms.get(word) ?? 0) + step
    if (count > 0) forms.set(word, count)
    else forms.delete(word)
    if (forms.size) counts.set(key, forms)
    else counts.delete(key)
  }
}

export function buildDidYouMeanCorpus(counts: WordCounts): DidYouMeanCorpus {
  const written = new Map<string, string>()
  const sums: [word: string, count: number][] = []
  for (const [word, forms] of counts) {
    let sum = 0
    let most = 0
    for (const [form, count] of forms) {
      sum += count
      if (count <= most) continue
      most = count
      written.set(word, form)
    }
    sums.push([word, sum])
  }
  const words = sums.sort((a, b) => b[1] - a[1]).map(([word]) => word)
  return { words, written, text: words.join(' ') }
}

/** Two letters of four make another word. */
const mostErrors = (word: string) => {
  if (word.length < 3) return 0
  if (word.length < 6) return 1
  return 2
}

const isKnown = (word: string, { text }: DidYouMeanCorpus) => text.includes(word) || SYNONYM_SETS.has(word)

const synonyms = [...writtenSynonyms.keys()].filter((word) => word.length > 2)
const asWritten = (word: string, { written }: DidYouMeanCorpus) =>
  written.get(word) ?? writtenSynonyms.get(word) ?? word

/** "alexamini": two known words without the blank between them. */
function parted(word: string, corpus: DidYouMeanCorpus): string | null {
  for (let place = 3; place <= word.length - 3; place++) {
    const first = word.slice(0, place)
    const second = word.slice(place)
    if (corpus.written.has(first) && corpus.written.has(second))
      return `${asWritten(first, corpus)} ${asWritten(second, corpus)}`
  }
  return null
}

const mostReadings = 4

/** What an unknown word may have been meant for, the likeliest first. */
function readingsOf(word: string, corpus: DidYouMeanCorpus): string[] {
  const maxDistance = mostErrors(word)
  const found: { word: string; cost: number }[] = []
  for (const known of corpus.words) {
    if (Math.abs(known.length - word.length) > 2) continue
    const distance = damerauLevenshtein(known, word, maxDistance)
    // A name that somebody only heard comes before one with two wrong letters.
    if (distance === 1) found.push({ word: known, cost: 1 })
    else if (isPhoneticMatch(known, word)) found.push({ word: known, cost: 2 })
    else if (distance <= maxDistance) found.push({ word: known, cost: 4 })
  }
  // What the user has comes before what is merely a word.
  const general = getDidYouMeanWord(synonyms, word, { maxDistance })
  if (general)
    found.push({ word: general, cost: damerauLevenshtein(general, word, maxDistance) === 1 ? 3 : 5 })
  const twoWords = parted(word, corpus)
  return [
    ...(twoWords ? [twoWords] : []),
    ...found.sort((one, other) => one.cost - other.cost).map((reading) => asWritten(reading.word, corpus)),
  ].slice(0, mostReadings)
}

/** Words of letters alone: figures are never mistyped, they name another thing. */
const wholeWords = /(?<![\p{L}\d])\p{L}{3,}(?![\p{L}\d])/gu

/**
 * The query with its unknown words replaced by known ones, the likeliest first; none when all are known or nothing is
 * close. Whoever searches takes the first that finds something.
 */
export function correctQuery(query: string, corpus: DidYouMeanCorpus): string[] {
  let versions = [{ text: '', place: 0, isCorrected: false }]
  let end = 0
  for (const { 0: word, index } of query.matchAll(wholeWords)) {
    const key = wordKey(word)
    const readings = isKnown(key, corpus) ? [] : readingsOf(key, corpus)
    const before = query.slice(end, index)
    versions = versions
      .flatMap(({ text, place, isCorrected }) =>
        readings.length
          ? readings.map((reading, step) => ({
              text: text + before + reading,
              place: place + step,
              isCorrected: true,
            }))
          : { text: text + before + word, place, isCorrected },
      )
      .sort((one, other) => one.place - other.place)
      .slice(0, mostReadings)
    end = index + word.length
  }
  return versions.flatMap(({ text, isCorrected }) => (isCorrected ? text + query.slice(end) : []))
}

export interface DidYouMeanSuggestion {
  /** The whole query with one word replaced. */
  suggestion: string
  /** The unknown word that the known one replaces, normalised. */
  replaces: string
  distance: number
  source: 'corpus' | 'synonym'
}

interface SuggestionLimits {
  maxSuggestions?: number
  maxCorrectionsPerToken?: number
}

/** Other queries that somebody may have meant, each with one word corrected. */
export function getDidYouMeanSuggestions(
  query: string,
  corpus: DidYouMeanCorpus,
  { maxSuggestions = 3, maxCorrectionsPerToken = 4 }: SuggestionLimits = {},
): DidYouMeanSuggestion[] {
  const typed = query.trim().split(/\s+/)
  const seen = new Set<string>()
  const found: DidYouMeanSuggestion[] = []
  for (const token of tokenizeSearchQuery(query)) {
    const budget = mostErrors(token)
    const place = typed.findIndex((word) => normalizeSearchText(word) === token)
    if (!budget || place < 0 || corpus.written.has(token)) continue
    const candidates: DidYouMeanSuggestion[] = []
    const collect = (words: Iterable<string>, source: DidYouMeanSuggestion['source']) => {
      for (const word of words) {
        if (word === token || Math.abs(word.length - token.length) > budget) continue
        const distance = damerauLevenshtein(word, token, budget)
        if (distance > budget) continue
        const suggestion = typed.with(place, asWritten(word, corpus)).join(' ')
        candidates.push({ suggestion, replaces: token, distance, source })
      }
    }
    collect(corpus.words, 'corpus')
    collect(synonyms, 'synonym')
    for (const candidate of candidates
      .sort((a, b) => a.distance - b.distance)
      .slice(0, maxCorrectionsPerToken)) {
      const key = candidate.suggestion.toLowerCase()
      if (seen.has(key)) continue
      seen.add(key)
      found.push(candidate)
      if (found.length >= maxSuggestions) return found
    }
  }
  return found
}
