import { plainLetters } from '../plainLetters'

/** Where two words are written as one, as in "GoldMount". "DoP" is a short name, not two words. */
const joint = /([a-z])([A-Z])(?<!\b[A-Z][a-z][A-Z]\b)/g

/** The form in which all texts are compared: lower case, no accents, words parted by blanks. */
export function normalizeSearchText(value: unknown): string {
  if (typeof value !== 'string' || !value) return ''
  return plainLetters(value.replace(joint, '$1 $2').toLowerCase())
    .replace(/[-−/_]/g, ' ')
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .trim()
}

export const splitWords = (text: string): string[] => text.split(/\s+/).filter(Boolean)

/** Cuts a query into normalised words; what stands between double quotes stays together. */
export function tokenizeSearchQuery(query: unknown): string[] {
  const text = normalizeSearchText(query)
  if (!text.includes('"')) return splitWords(text)
  const tokens: string[] = []
  let end = 0
  for (const phrase of text.matchAll(/"([^"]+)"/g)) {
    tokens.push(...splitWords(text.slice(end, phrase.index)))
    const inner = phrase[1]?.trim()
    if (inner) tokens.push(inner)
    end = phrase.index + phrase[0].length
  }
  return [...tokens, ...splitWords(text.slice(end))]
}

/** A text as it is compared: normalised, and cut into words. */
export interface SearchField {
  text: string
  tokens: string[]
}

const fields = new Map<string, SearchField>()
const fieldLimit = 50_000

/** Prepares a record's text for comparing. The answer is remembered, as lists are searched again on each keystroke. */
export function searchField(value: string): SearchField {
  let field = fields.get(value)
  if (!field) {
    const text = normalizeSearchText(value)
    field = { text, tokens: tokenizeSearchQuery(text) }
    if (fields.size >= fieldLimit) fields.clear()
    fields.set(value, field)
  }
  return field
}
