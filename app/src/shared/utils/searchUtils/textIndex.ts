import { buildDidYouMeanCorpus, countWords, type DidYouMeanCorpus } from './didYouMean'
import { scoreFieldMatch } from './fieldScore'
import { holdsTerm } from './matchTier'
import { type SearchField, searchField, splitWords } from './normalize'
import { isPhoneticMatch } from './phonetics'
import { acronymScore, similarityScore } from './similarity'
import { SYNONYM_SETS } from './synonyms'

/** How well the texts fit a query, by their number. */
export interface TextScores {
  /** The score of each text; 0 for those that don't match. */
  scores: Float64Array
  /** One bit for each word of the query that a text has as it was typed, or by another name. */
  held: Int32Array
}

export interface TextIndex {
  /** The number of a text; equal texts have the same. */
  add: (value: string) => number
  /** Once for each time that it was added. */
  remove: (id: number) => void
  /** Scores the texts that may fit, and looks at no others. It pauses often: see `throughSteps`. */
  score: (terms: readonly string[]) => Generator<void, TextScores>
  /** Scores texts like `score`, but a word also counts as held by what merely looks or sounds like it. */
  resembling: (found: TextScores, terms: readonly string[]) => Generator<void, TextScores>
  /** The words of all texts as they were written, for "Did you mean". */
  corpus: () => DidYouMeanCorpus
}

interface Entry extends SearchField {
  value: string
  uses: number
}

/** The most words of a query: there is a bit for each of them. */
export const mostTerms = 30

const bitsOf = (terms: readonly string[], isHeld: (term: string) => boolean) =>
  terms.reduce((bits, term, index) => (isHeld(term) ? bits | (1 << index) : bits), 0)

/** Typing errors and similar words differ by no more letters in length. */
const mostErrors = 3
const termsKept = 8

const longest = (words: readonly string[]) =>
  words.reduce((best, word) => (word.length > best.length ? word : best), '')

/**
 * Finds among thousands of texts those that can have a score at all, by their distinct words: a list of 20,000 records
 * has a few thousand.
 */
export function createTextIndex(): TextIndex {
  const ids = new Map<string, number>()
  const entries: Entry[] = []
  const words = new Map<string, number[]>()
  const counts = new Map<string, Map<string, number>>()
  let corpus: DidYouMeanCorpus | null = null
  /** Somebody who types asks for the same words again with each key. */
  let candidates = new Map<string, readonly number[]>()

  function* findCandidates(term: string): Generator<void, readonly number[]> {
    const found = new Uint8Array(entries.length)
    // A phrase stands in a text only with its words; the longest one leaves the fewest.
    const pieces = [term, ...(SYNONYM_SETS.get(term) ?? [])].map((text) => longest(splitWords(text)))
    let count = 0
    for (const [word, places] of words) {
      if (++count % 128 === 0) yield
      const isLike =
        pieces.some((piece) => piece !== '' && word.includes(piece)) ||
        (word.length <= 30 && term.length <= 20 && similarityScore(word, term) > 0) ||
        (word.length >= 3 && term.length >= 3 && isPhoneticMatch(word, term))
      if (isLike) {
        for (const id of places) found[id] = 1
      }
    }
    const result: number[] = []
    for (const [id, { text, tokens, uses }] of entries.entries()) {
      if (id % 512 === 0) yield
      if (!uses) continue
      if (
        found[id] ||
        Math.abs(text.length - term.length) <= mostErrors ||
        (tokens.length > 1 && acronymScore(tokens, term) > 0)
      )
        result.push(id)
    }
    return result
  }

  return {
    add(value) {
      const known = ids.get(value)
      const id = known ?? entries.length
      if (known === undefined) {
        const field = searchField(value)
        ids.set(value, id)
        entries.push({ ...field, value, uses: 0 })
        // Quotes tie words of a text together: both forms are compared.
        for (const word of new Set([...field.tokens, ...splitWords(field.text)])) {
          const places = words.get(word)
          if (places) places.push(id)
          else words.set(word, [id])
        }
      }
      const entry = entries[id] as Entry
      if (entry.uses === 0) {
        countWords(counts, value, 1)
        corpus = null
        candidates = new Map()
      }
      entry.uses++
      return id
    },
    remove(id) {
      const entry = entries[id]
      if (!entry?.uses || --entry.uses > 0) return
      countWords(counts, entry.value, -1)
      corpus = null
      candidates = new Map()
    },
    *score(terms) {
      const scores = new Float64Array(entries.length)
      const held = new Int32Array(entries.length)
      for (const term of terms) {
        const asked = candidates
        let ofTerm = asked.get(term)
        if (!ofTerm) {
          ofTerm = yield* findCandidates(term)
          if (asked.size >= termsKept) asked.delete(asked.keys().next().value as string)
          asked.set(term, ofTerm)
        }
        let count = 0
        for (const id of ofTerm) {
          if (scores[id]) continue
          if (++count % 64 === 0) yield
          const field = entries[id] as Entry
          const score = scoreFieldMatch(field.text, field.tokens, terms)
          if (!score) continue
          scores[id] = score
          held[id] = bitsOf(terms, (other) => holdsTerm(field, other))
        }
      }
      return { scores, held }
    },
    *resembling({ scores }, terms) {
      const held = new Int32Array(scores.length)
      for (const [id, score] of scores.entries()) {
        if (!score) continue
        if (id % 64 === 0) yield
        const { text, tokens } = entries[id] as Entry
        held[id] = bitsOf(terms, (term) => scoreFieldMatch(text, tokens, [term]) > 0)
      }
      return { scores, held }
    },
    corpus() {
      corpus ??= buildDidYouMeanCorpus(counts)
      return corpus
    },
  }
}
