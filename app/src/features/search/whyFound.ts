import type { FieldMatch, SearchHit } from '@/core/search'
import { holdsTerm, searchField } from '@/shared/utils/searchUtils'

/** The fields by which something was found; none where its name already says it. */
export function whyFound({ kind, entry, result }: SearchHit, terms: readonly string[]): FieldMatch[] {
  const name = searchField(result.name)
  const open = terms.filter((term) => !holdsTerm(name, term))
  if (!open.length) return []
  const matches = kind.match(entry, open).filter(({ value }) => value !== result.name)
  const literal = matches.filter(({ value }) => open.some((term) => holdsTerm(searchField(value), term)))
  return literal.length ? literal : matches
}
