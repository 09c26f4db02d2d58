import { getDidYouMeanWord } from './didYouMeanWord'
import { normalizeSearchText, tokenizeSearchQuery } from './normalize'
import { damerauLevenshtein } from './similarity'
import { synonymLookup, writtenSynonyms } from './synonyms'

/** The words that occur in what can be found. */
export interface DidYouMeanCorpus {
  /** Normalised, the frequent ones first. */
  words: readonly string[]
  /** The same as most people wrote them. */
  written: ReadonlyMap<string, string>
  /** All of them in one text, to look a piece up. */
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
const mostErrors = (word: string) => (word.length < 3 ? 0 : word.length < 6 ? 1 : 2)

const isKnown = (word: string, { text }: DidYouMeanCorpus) => text.includes(word) || synonymLookup.has(word)

const synonyms = [...writtenSynonyms.keys()].filter((word) => word.length > 2)
const asWritten = (word: string, { written }: DidYouMeanCorpus) =>
  written.get(word) ?? writtenSynonyms.get(word) ?? word

/** "alexamini": two known words without the blank between them. */
function parted(word: string, corpus: DidYouMeanCorpus): string | null {
  for (let place = 3; place <= word.length - 3; place++) {
    const [first, second] = [word.slice(0, place), word.slice(place)]
    if (corpus.written.has(first) && corpus.written.has(second))
      return `${asWritten(first, corpus)} ${asWritten(second, corpus)}`
  }
  return null
}

function closest(word: string, corpus: DidYouMeanCorpus): string | null {
  const maxDistance = mostErrors(word)
  const known = getDidYouMeanWord(corpus.words, word, { maxDistance })
  const distance = known ? damerauLevenshtein(known, word, maxDistance) : maxDistance + 1
  // What the user has comes first; a general word only where it is closer.
  const general =
    distance > 1
      ? getDidYouMeanWord(synonyms, word, { maxDistance: Math.min(maxDistance, distance - 1) })
      : null
  const meant = general ?? known
  return meant && asWritten(meant, corpus)
}

/** The query with its unknown words replaced by the closest known ones; null when all are known or none is close. */
export function correctQuery(query: string, corpus: DidYouMeanCorpus): string | null {
  let isCorrected = false
  const corrected = query.replace(/(?<![\p{L}\d])\p{L}{3,}(?![\p{L}\d])/gu, (word) => {
    const key = wordKey(word)
    const meant = isKnown(key, corpus) ? null : (parted(key, corpus) ?? closest(key, corpus))
    if (!meant) return word
    isCorrected = true
    return meant
  })
  return isCorrected ? corrected : null
}

export interface DidYouMeanSuggestion {
  /** The whole query with one word replaced. */
  suggestion: string
  /** That word, normalised. */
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
