import { normalizeSearchText, type SearchField, searchField, tokenizeSearchQuery } from './normalize'
import { isPhoneticMatch } from './phonetics'
import { acronymScore, similarityScore, substringPositionScore } from './similarity'
import { SYNONYM_SETS } from './synonyms'

/** How surely a text was meant; a higher value is better. */
export const MATCH_TIER = {
  NONE: 0,
  /** Inside a word, by likeness or by sound. */
  FUZZY: 1,
  /** Whole, at the start of a word, or as an acronym. */
  WORD_BOUNDARY: 2,
} as const
export type MatchTier = (typeof MATCH_TIER)[keyof typeof MATCH_TIER]

export interface TierResult {
  tier: MatchTier
  score: number
}

const none: TierResult = { tier: MATCH_TIER.NONE, score: 0 }
const atWord = (score: number): TierResult => ({ tier: MATCH_TIER.WORD_BOUNDARY, score })

/** Takes a normalised text, its words and a normalised term. */
export function matchTermTier(text: string, fieldTokens: readonly string[], term: string): TierResult {
  if (!text || !term) return none
  if (text === term) return atWord(100)
  if (fieldTokens.some((token) => token.startsWith(term))) return atWord(substringPositionScore(text, term))
  const compact = text.replace(/\s+/g, '')
  if (compact === term) return atWord(100)
  if (term.length >= 4 && startsAtWord(compact, fieldTokens, term))
    return atWord(substringPositionScore(compact, term))
  if (acronymScore(fieldTokens, term) > 0) return atWord(30)

  let score = substringPositionScore(text, term, { withinToken: true })
  if (term.length <= 20) {
    for (const token of fieldTokens) {
      if (token.length <= 30) score = Math.max(score, similarityScore(token, term))
    }
  }
  score = Math.max(score, similarityScore(text, term))
  if (score < 25 && term.length >= 3) {
    if (fieldTokens.some((token) => token.length >= 3 && isPhoneticMatch(token, term))) score = 25
  }
  return score > 0 ? { tier: MATCH_TIER.FUZZY, score } : none
}

/** Finds several words typed as one ("alexamini" in "arri alexa mini"). */
function startsAtWord(compact: string, fieldTokens: readonly string[], term: string): boolean {
  const position = compact.length > term.length ? compact.indexOf(term) : -1
  if (position < 0) return false
  let start = 0
  for (const token of fieldTokens) {
    if (start >= position) break
    start += token.length
  }
  return start === position
}

const isBetter = (a: TierResult, b: TierResult) => a.tier > b.tier || (a.tier === b.tier && a.score > b.score)

/** Every term has to match one of the fields; answers the weakest tier and the mean score, or nothing. */
export function matchAllTerms(
  fields: readonly (string | null | undefined)[] | null | undefined,
  terms: readonly string[] | null | undefined,
): TierResult | undefined {
  if (!terms?.length) return { tier: MATCH_TIER.NONE, score: 100 }
  const texts = (fields ?? []).filter((field) => typeof field === 'string').map(searchField)
  let tier: MatchTier = MATCH_TIER.WORD_BOUNDARY
  let sum = 0
  for (const raw of terms) {
    const term = normalizeSearchText(raw)
    const related = [...(SYNONYM_SETS.get(term) ?? [])].filter((word) => word.length > 1 || /\d/.test(word))
    let best = none
    for (const { text, tokens } of texts) {
      const found = matchTermTier(text, tokens, term)
      if (isBetter(found, best)) best = found
      for (const word of related) {
        if (best.tier === MATCH_TIER.WORD_BOUNDARY) break
        const other = matchTermTier(text, tokens, word)
        if (isBetter(other, best)) best = other
      }
    }
    if (best.tier === MATCH_TIER.NONE) return undefined
    if (best.tier < tier) tier = best.tier
    sum += best.score
  }
  return { tier, score: Math.round(sum / terms.length) }
}

/** Two letters are the initials of nearly anything. */
export const fewestInitials = 3

/** Short meanings are whole words: "dp" is not in "DPA", nor "dop" in "Dopfer". Their plurals count, too. */
const longestWhole = 3
const wordEnd = /^s?(?![\p{L}\d])/u
const isLetter = (character = '') => /[\p{L}\d]/u.test(character)

/** Whether a word begins like a meaning, also in brackets. */
function hasMeaning(text: string, meaning: string): boolean {
  for (let place = text.indexOf(meaning); place >= 0; place = text.indexOf(meaning, place + 1)) {
    if (isLetter(text[place - 1])) continue
    if (meaning.length > longestWhole || wordEnd.test(text.slice(place + meaning.length))) return true
  }
  return false
}

/** Whether a text has a term as typed, as the initials of its words, or a word that stands for it. */
export function holdsTerm({ text, tokens }: SearchField, term: string): boolean {
  if (text.includes(term) || (term.length >= 4 && text.replaceAll(' ', '').includes(term))) return true
  if (term.length >= fewestInitials && acronymScore(tokens, term) > 0) return true
  for (const word of SYNONYM_SETS.get(term) ?? []) {
    if (hasMeaning(text, word)) return true
  }
  return false
}

/**
 * Whether a record has every term as typed, or a word that stands for it. What matches without is a guess at typing
 * errors, which nobody wants to see beside what was meant.
 */
export const hasAllTerms = (fields: readonly SearchField[], terms: readonly string[]): boolean =>
  terms.every((term) => fields.some((field) => holdsTerm(field, term)))

/** A test for records by their field texts, for lists that filter while somebody types; null for no query. */
export function createMultiTermMatcher(
  query: string,
): ((fields: readonly (string | null | undefined)[]) => boolean) | null {
  const terms = tokenizeSearchQuery(query)
  return terms.length ? (fields) => matchAllTerms(fields, terms) !== undefined : null
}
