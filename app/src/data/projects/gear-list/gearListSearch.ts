import {
  hasAllTerms,
  normalizeSearchText,
  type SearchField,
  scoreFieldMatch,
  searchField,
  tokenizeSearchQuery,
} from '@/shared/utils/searchUtils'
import type { Category, GearItem } from '@/types'
import { alternativeText } from './alternative'

const fields = ['name', 'notes', 'details'] as const
type FieldName = (typeof fields)[number]

export interface GearSearchQuery {
  raw: string
  tokens: string[]
  fieldFilters: { field: FieldName; value: string; negate: boolean }[]
}

export interface GearSearchMatch {
  score: number
  matchedFields: FieldName[]
}

const withoutQuotes = (text: string) => text.replace(/^"|"$/g, '')

/** Reads free words and filters such as `name:monitor`, `details:"15 mm"` or `-notes:spare`. */
export function parseGearSearchQuery(query: string): GearSearchQuery {
  const raw = query.trim()
  const parsed: GearSearchQuery = { raw, tokens: [], fieldFilters: [] }
  for (const piece of raw.match(/(?:"[^"]*"|\S)+/g) ?? []) {
    const [, minus, word = '', rest = ''] = /^(-?)(\w+):(.+)$/s.exec(piece) ?? []
    const field = fields.find((name) => name === word.toLowerCase())
    if (field) {
      const value = normalizeSearchText(withoutQuotes(rest))
      // While a phrase is being typed its filter is still empty.
      if (value) parsed.fieldFilters.push({ field, value, negate: minus === '-' })
      continue
    }
    const token = normalizeSearchText(withoutQuotes(piece))
    if (token.length >= 2) parsed.tokens.push(token)
  }
  return parsed
}

const weights = { 1: { fieldWeight: 1 }, 2: { fieldWeight: 2 } } as const
const score = ({ text, tokens }: SearchField, terms: readonly string[], weight: 1 | 2) =>
  scoreFieldMatch(text, tokens, terms, weights[weight])

// Fields with their weight, as in `score`.
const freeFields = [
  ['name', 2],
  ['details', 1],
  ['notes', 1],
] as const

/** How well one item fits a query; undefined when it does not. */
export function scoreGearItem(
  name: SearchField,
  details: SearchField,
  notes: SearchField,
  { fieldFilters }: GearSearchQuery,
  tokens: readonly string[],
): GearSearchMatch | undefined {
  const prepared = { name, details, notes }
  const matchedFields: FieldName[] = []
  let best = 0
  for (const { field, value, negate } of fieldFilters) {
    const terms = tokenizeSearchQuery(value)
    const found = score(prepared[field], terms.length ? terms : [value], 2)
    if (negate === found > 0) return undefined
    best = Math.max(best, found)
    if (!negate && !matchedFields.includes(field)) matchedFields.push(field)
  }
  if (tokens.length) {
    for (const [field, weight] of freeFields) {
      const found = score(prepared[field], tokens, weight)
      if (found <= 0) continue
      best = Math.max(best, found)
      if (!matchedFields.includes(field)) matchedFields.push(field)
    }
  }
  if (best <= 0 && (!fieldFilters.length || tokens.length)) return undefined
  return { score: Math.max(best, 1), matchedFields }
}

/** Who looks for a camera wants to see for which one it may come. */
export const searchedNotes = (item: GearItem): string =>
  [item.notes, alternativeText(item)].filter(Boolean).join(' ')

const fieldOf = (value: unknown) => searchField(typeof value === 'string' ? value : '')

/** The rows that fit a query, by id; undefined for an empty query, which shows them all. */
export function searchGearList(
  categories: readonly Category[],
  query: string,
  /** The details as the screen shows them. */
  detailsOf: (item: GearItem) => unknown = ({ details }) => details,
): Map<string, GearSearchMatch> | undefined {
  const parsed = parseGearSearchQuery(query)
  if (!parsed.tokens.length && !parsed.fieldFilters.length) return undefined
  const matches = new Map<string, GearSearchMatch>()
  const meant = new Set<string>()
  for (const { items } of categories) {
    for (const item of items) {
      const texts = [fieldOf(item.name), fieldOf(detailsOf(item)), fieldOf(searchedNotes(item))] as const
      const match = scoreGearItem(...texts, parsed, parsed.tokens)
      if (!match) continue
      matches.set(item.id, match)
      if (hasAllTerms(texts, parsed.tokens)) meant.add(item.id)
    }
  }
  // "tape" sounds like "2TB": such guesses only help where nothing else was found.
  if (meant.size) {
    for (const id of matches.keys()) {
      if (!meant.has(id)) matches.delete(id)
    }
  }
  return matches
}
