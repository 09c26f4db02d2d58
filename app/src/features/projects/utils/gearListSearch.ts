import { normalizeSearchText, scoreFieldMatch, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import type { Category, GearItem } from '@/types'

const fields = ['name', 'notes', 'details'] as const
type SearchedField = (typeof fields)[number]

export interface GearSearchQuery {
  raw: string
  tokens: string[]
  fieldFilters: { field: SearchedField; value: string; negate: boolean }[]
}

/** A field as it is compared: normalised, and cut into words. */
export interface PreparedField {
  text: string
  tokens: string[]
}

export interface GearSearchMatch {
  score: number
  matchedFields: SearchedField[]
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

const score = (field: PreparedField, terms: readonly string[], fieldWeight: number) =>
  scoreFieldMatch(field.text, field.tokens, terms, { fieldWeight })

/** How well one item fits a query; undefined when it does not. */
export function scoreGearItem(
  name: PreparedField,
  details: PreparedField,
  notes: PreparedField,
  { fieldFilters }: GearSearchQuery,
  tokens: readonly string[],
): GearSearchMatch | undefined {
  const prepared = { name, details, notes }
  const matched = new Set<SearchedField>()
  let best = 0
  for (const { field, value, negate } of fieldFilters) {
    const terms = tokenizeSearchQuery(value)
    const found = score(prepared[field], terms.length ? terms : [value], 2)
    if (negate ? found > 0 : found <= 0) return undefined
    if (negate) continue
    best = Math.max(best, found)
    matched.add(field)
  }
  if (tokens.length)
    for (const field of ['name', 'details', 'notes'] as const) {
      const found = score(prepared[field], tokens, field === 'name' ? 2 : 1)
      if (found <= 0) continue
      best = Math.max(best, found)
      matched.add(field)
    }
  if (best <= 0 && (!fieldFilters.length || tokens.length)) return undefined
  return { score: Math.max(best, 1), matchedFields: [...matched] }
}

const prepare = (value: unknown): PreparedField => {
  const text = normalizeSearchText(value)
  return { text, tokens: text ? text.split(/\s+/) : [] }
}

/** Rows are frozen: what was prepared for one holds as long as the row itself. */
const preparedItems = new WeakMap<GearItem, Record<SearchedField, PreparedField>>()

function preparedFieldsOf(item: GearItem) {
  let prepared = preparedItems.get(item)
  if (!prepared) {
    prepared = { name: prepare(item.name), details: prepare(item.details), notes: prepare(item.notes) }
    preparedItems.set(item, prepared)
  }
  return prepared
}

/** The rows that fit a query, by id; undefined for an empty query, which shows them all. */
export function searchGearList(
  categories: readonly Category[],
  query: string,
): Map<string, GearSearchMatch> | undefined {
  const parsed = parseGearSearchQuery(query)
  if (!parsed.tokens.length && !parsed.fieldFilters.length) return undefined
  const matches = new Map<string, GearSearchMatch>()
  for (const { items } of categories)
    for (const item of items) {
      const { name, details, notes } = preparedFieldsOf(item)
      const match = scoreGearItem(name, details, notes, parsed, parsed.tokens)
      if (match) matches.set(item.id, match)
    }
  return matches
}
