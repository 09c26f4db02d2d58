import { hasAllTerms } from './matchTier'
import { type SearchField, searchField, tokenizeSearchQuery } from './normalize'
import { rankMatches } from './rankMatches'

/** Finds the entries of a list that fit a query, the best first. */
export interface ListSearch<Entry> {
  (entries: readonly Entry[], query: string): readonly Entry[]
  /** Gets some of the entries while nobody types, so that the first key answers as fast as the second. */
  prepare?: (entries: readonly Entry[]) => void
}

/** A search in the texts of each entry. They are read once: lists are searched on every key. */
export function searchTexts<Entry extends object>(
  textsOf: (entry: Entry) => readonly (string | null | undefined)[],
): ListSearch<Entry> {
  const known = new WeakMap<Entry, { texts: readonly string[]; fields: readonly SearchField[] }>()
  const read = (entry: Entry) => {
    let found = known.get(entry)
    if (!found) {
      const texts = textsOf(entry).filter((text): text is string => Boolean(text))
      found = { texts, fields: texts.map(searchField) }
      known.set(entry, found)
    }
    return found
  }
  const search = (entries: readonly Entry[], query: string) => {
    // Weighing all, also by how words sound, takes long: only where none has the words, or others that stand for them.
    const words = tokenizeSearchQuery(query)
    const meant = entries.filter((entry) => hasAllTerms(read(entry).fields, words))
    return rankMatches(meant.length ? meant : entries, query, (entry) => read(entry).texts)
  }
  // A word that nobody has goes the whole way.
  return Object.assign(search, { prepare: (entries: readonly Entry[]) => void search(entries, 'zqx') })
}
