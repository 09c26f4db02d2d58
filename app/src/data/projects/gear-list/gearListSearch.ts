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

/** What a row is, apart from its texts. */
type FactFilter = { negate: boolean } & (
  | { fact: 'provider' | 'status'; value: string }
  | { fact: 'quantity'; sign: string; value: number }
)

export interface GearSearchQuery {
  raw: string
  tokens: string[]
  fieldFilters: { field: FieldName; value: string; negate: boolean }[]
  /** Missing where the query has none. */
  factFilters?: FactFilter[]
}

export interface GearSearchMatch {
  score: number
  matchedFields: FieldName[]
}

const withoutQuotes = (text: string) => text.replace(/^"|"$/g, '')

/** Reads `provider:kranich`, `status:needed` or `quantity:>5`; null for any other word. */
function readFactFilter(fact: string, rest: string, negate: boolean): FactFilter | null {
  if (fact === 'provider' || fact === 'status')
    return { fact, value: normalizeSearchText(withoutQuotes(rest)), negate }
  const [, sign = '', figures = ''] = /^([<>]=?|=?)(\d*)$/.exec(rest) ?? []
  if (fact !== 'quantity' || !(sign || figures)) return null
  return { fact, sign, value: figures ? Number(figures) : Number.NaN, negate }
}

/** While a filter is being typed its value is still missing. */
const isWhole = ({ value }: FactFilter) => value !== '' && !Number.isNaN(value)

/** Reads free words and filters such as `name:monitor`, `details:"15 mm"`, `-notes:spare` or `quantity:>5`. */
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
    const filter = readFactFilter(word.toLowerCase(), rest, minus === '-')
    if (filter) {
      if (isWhole(filter)) parsed.factFilters = [...(parsed.factFilters ?? []), filter]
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

/** What the screen says of a row: its details, the names of its providers, and its status in words. */
export interface ShownFacts {
  details?: unknown
  provider?: string | undefined
  status?: string | undefined
}

const comparisons: Readonly<Record<string, (quantity: number, value: number) => boolean>> = {
  '>': (quantity, value) => quantity > value,
  '>=': (quantity, value) => quantity >= value,
  '<': (quantity, value) => quantity < value,
  '<=': (quantity, value) => quantity <= value,
}

function hasFact(item: GearItem, { provider, status }: ShownFacts, filter: FactFilter): boolean {
  if (filter.fact === 'quantity')
    return comparisons[filter.sign]?.(item.quantity, filter.value) ?? item.quantity === filter.value
  if (filter.fact === 'status') return fieldOf(status).tokens.some((word) => word.startsWith(filter.value))
  return hasAllTerms([fieldOf(provider)], tokenizeSearchQuery(filter.value))
}

/** The rows that fit a query, by id; undefined for an empty query, which shows them all. */
export function searchGearList(
  categories: readonly Category[],
  query: string,
  factsOf: (item: GearItem) => ShownFacts = (item) => item,
): Map<string, GearSearchMatch> | undefined {
  const parsed = parseGearSearchQuery(query)
  const { factFilters = [] } = parsed
  const asksForTexts = parsed.tokens.length > 0 || parsed.fieldFilters.length > 0
  if (!asksForTexts && !factFilters.length) return undefined
  const matches = new Map<string, GearSearchMatch>()
  const meant = new Set<string>()
  for (const { items } of categories) {
    for (const item of items) {
      const facts = factsOf(item)
      if (!factFilters.every((filter) => hasFact(item, facts, filter) !== filter.negate)) continue
      const texts = [fieldOf(item.name), fieldOf(facts.details), fieldOf(searchedNotes(item))] as const
      const match = asksForTexts
        ? scoreGearItem(...texts, parsed, parsed.tokens)
        : { score: 1, matchedFields: [] }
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
