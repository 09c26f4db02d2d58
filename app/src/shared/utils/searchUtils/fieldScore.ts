import { searchField } from './normalize'
import { isPhoneticMatch } from './phonetics'
import { acronymScore, similarityScore, substringPositionScore } from './similarity'
import { SYNONYM_SETS } from './synonyms'

export interface ScoreOptions {
  fieldWeight?: number
}

/** The best way found so far in which a term matches a field. */
interface Match {
  score: number
  /** The term was found by likeness or sound. */
  fuzzy: boolean
  /** The term was found as a whole, or at the start of a word. */
  anchored: boolean
}

const noMatch = (): Match => ({ score: 0, fuzzy: false, anchored: false })
const withinToken = { withinToken: true }

// Changes a match in place: this runs for every row on each keystroke, and new objects are what
// costs there.
function improve(match: Match, score: number, anchored = match.anchored, fuzzy = false): void {
  if (score <= match.score) return
  match.score = score
  match.anchored = anchored
  match.fuzzy = fuzzy
}

function matchWord(word: string, term: string): Match {
  const match = noMatch()
  if (word === term) improve(match, 50, true)
  else if (word.startsWith(term)) improve(match, 35, true)
  else if (word.includes(term)) improve(match, substringPositionScore(word, term, withinToken))
  else if (word.length <= 30 && term.length <= 20)
    improve(match, similarityScore(word, term) * 0.4, false, true)
  return match
}

// Records repeat their words, and a query keeps its terms while it grows: each pair is compared once.
const wordMatches = new Map<string, Map<string, Match>>()
const termLimit = 20

function wordsFor(term: string): Map<string, Match> {
  let words = wordMatches.get(term)
  if (!words) {
    if (wordMatches.size >= termLimit) wordMatches.clear()
    words = new Map()
    wordMatches.set(term, words)
  }
  return words
}

function literalMatch(text: string, tokens: readonly string[], term: string): Match {
  const match = noMatch()
  if (text === term) improve(match, 50, true)
  else if (text.startsWith(term)) improve(match, 35, true)
  else if (text.includes(term)) improve(match, substringPositionScore(text, term))
  const words = wordsFor(term)
  for (const token of tokens) {
    let found = words.get(token)
    if (!found) {
      found = matchWord(token, term)
      words.set(token, found)
    }
    improve(match, found.score, found.anchored || match.anchored, found.fuzzy)
  }
  return match
}

/** A related word counts a little less than the word itself. */
function synonymMatch(text: string, tokens: readonly string[], related: string): Match {
  const match = noMatch()
  // Unlike a typed word, a related one that is the whole text earns no extra for a word start.
  if (text === related) improve(match, 50)
  else if (text.startsWith(related)) improve(match, 35, true)
  else if (text.includes(related)) improve(match, substringPositionScore(text, related))
  for (const token of tokens) {
    if (token === related) improve(match, 50, true)
    else if (token.startsWith(related)) improve(match, 35, true)
    else if (token.includes(related)) improve(match, substringPositionScore(token, related, withinToken))
  }
  match.score *= 0.9
  return match
}

function matchTerm(text: string, tokens: readonly string[], term: string): Match {
  const match = literalMatch(text, tokens, term)
  // The dearer comparisons run only where the cheaper ones found little.
  if (match.score < 30) improve(match, acronymScore(tokens, term), true)
  if (match.score < 40 && text.length <= term.length * 4)
    improve(match, similarityScore(text, term) * 0.4, match.anchored, true)
  if (match.score < 25 && term.length >= 3) {
    if (tokens.some((token) => token.length >= 3 && isPhoneticMatch(token, term)))
      improve(match, 25, match.anchored, true)
  }
  if (match.score < 20) {
    for (const related of SYNONYM_SETS.get(term) ?? []) {
      const found = synonymMatch(text, tokens, related)
      improve(match, found.score, found.anchored)
    }
  }
  if (match.anchored && !match.fuzzy) match.score += 5
  return match
}

/** How well one field fits a query: 0 for no match, without an upper end. Takes normalised texts. */
export function scoreFieldMatch(
  text: string,
  fieldTokens: readonly string[],
  queryTokens: readonly string[],
  { fieldWeight = 1 }: ScoreOptions = {},
): number {
  if (!text || !queryTokens?.length) return 0
  let total = 0
  let matched = 0
  let fuzzy = 0
  for (const term of queryTokens) {
    if (!term) continue
    const match = matchTerm(text, fieldTokens ?? [], term)
    if (match.score <= 0) continue
    total += match.score
    matched += 1
    if (match.fuzzy) fuzzy += 1
  }
  if (matched === queryTokens.length) {
    total += 30
    if (fuzzy === 0) total += 10
    if (matched > 1 && text.includes(queryTokens.join(' '))) total += 10
  } else total *= matched / queryTokens.length
  return Math.round(total * fieldWeight)
}

/** Scores a text as a record holds it, not normalised yet. */
export function scoreField(
  fieldText: string | null | undefined,
  queryTokens: readonly string[],
  options?: ScoreOptions,
): number {
  if (!fieldText || typeof fieldText !== 'string') return 0
  const { text, tokens } = searchField(fieldText)
  return scoreFieldMatch(text, tokens, queryTokens, options)
}
