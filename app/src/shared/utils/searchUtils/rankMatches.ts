import { hasAllTerms, matchAllTerms } from './matchTier'
import { normalizeSearchText, searchField, tokenizeSearchQuery } from './normalize'

/** What fits a query, the best first; equally good entries keep their order. Typing errors count where nothing else fits. */
export function rankMatches<Entry>(
  entries: readonly Entry[],
  query: string,
  textsOf: (entry: Entry) => readonly (string | null | undefined)[],
): Entry[] {
  const terms = tokenizeSearchQuery(query)
  if (!terms.length) return [...entries]
  const whole = normalizeSearchText(query)
  const found = entries.flatMap((entry) => {
    const texts = textsOf(entry)
    const match = matchAllTerms(texts, terms)
    if (!match) return []
    const fields = texts.flatMap((text) => (text ? searchField(text) : []))
    // The words as they were typed, side by side, before the same words here and there.
    const isWhole = fields.some(({ text }) => text.includes(whole))
    return [{ entry, ...match, whole: Number(isWhole), isMeant: isWhole || hasAllTerms(fields, terms) }]
  })
  const meant = found.filter(({ isMeant }) => isMeant)
  return (meant.length ? meant : found)
    .sort((a, b) => b.tier - a.tier || b.whole - a.whole || b.score - a.score)
    .map(({ entry }) => entry)
}
