/*
 * Turns gear suggestions into entries for a suggestion list, each with a star, its name with the
 * typed words marked, the number owned and a category badge. The original suggestion travels
 * along, so whoever handles a pick can get at it.
 */
import { Star } from 'lucide-react'
import { useMemo } from 'react'
import { categoryLabel } from '@/data/devices'
import { type Translate, useTranslation } from '@/i18n'
import { Badge, Provider, type Suggestion } from '@/shared/components'
import { normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import type { GearSuggestion } from '../../../hooks/gear-list/gearSuggestions'

/** The name with the typed words marked where they stand in it. */
function MarkedName({ name, query }: { name: string; query: string }) {
  const terms = tokenizeSearchQuery(query)
  // The brackets in the pattern keep the spaces as pieces of their own, so the pieces together
  // give the name unchanged.
  return name.split(/(\s+)/).map((word, index) => {
    const text = normalizeSearchText(word)
    const term = terms.find((candidate) => text.startsWith(candidate))
    // The term is measured in normalised text but cut from the original word, which only fits when
    // both have the same length. For the term "ven" and "Venice", normalised to "venice", the
    // first 3 letters are marked. With unequal lengths nothing is.
    const length = term && text.length === word.length ? term.length : 0
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: a word is its place in the name
      <span key={index}>
        {length > 0 && <mark>{word.slice(0, length)}</mark>}
        {word.slice(length)}
      </span>
    )
  })
}

export type ShownSuggestion = Suggestion & { suggestion: GearSuggestion }

const show = (suggestion: GearSuggestion, query: string, t: Translate): ShownSuggestion => ({
  id: suggestion.id,
  name: suggestion.name,
  suggestion,
  icon: <Star className={suggestion.isFavorite ? 'is-favorite' : undefined} />,
  label: <MarkedName name={suggestion.name} query={query} />,
  detail: (
    <span className="line">
      {suggestion.owned > 0 && (
        <Provider name={t('gearList.owned', '{count} owned', { count: suggestion.owned })} color={1} />
      )}
      {suggestion.category && <Badge>{categoryLabel(t, suggestion.category)}</Badge>}
    </span>
  ),
})

export function useShownSuggestions(suggestions: readonly GearSuggestion[], query: string) {
  const { t } = useTranslation()
  // Marking depends on the query and the labels on the language, so either one changing builds the
  // entries again.
  return useMemo(() => suggestions.map((suggestion) => show(suggestion, query, t)), [suggestions, query, t])
}
