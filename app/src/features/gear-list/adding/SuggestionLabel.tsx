import { Star } from 'lucide-react'
import { useMemo } from 'react'
import { categoryLabel } from '@/data/devices'
import type { GearSuggestion } from '@/data/projects'
import { type Translate, useTranslation } from '@/i18n'
import { Badge, Provider, type Suggestion } from '@/shared/components'
import { highlightMatches, normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import './SuggestionLabel.css'

/** The name with the typed words marked where they stand in it, or begin one of its words. */
function MarkedName({ name, query }: { name: string; query: string }) {
  const whole = highlightMatches(name, query)
  const terms = tokenizeSearchQuery(query)
  const pieces = whole.some(({ isMatch }) => isMatch)
    ? whole
    : name.split(/([^\s/_-]+)/).flatMap((word) => {
        const text = normalizeSearchText(word)
        // A single letter says something only on its own: the v of "V-Mount", not that of "VB50".
        const term = terms.find((one) => (one.length > 1 ? text.startsWith(one) : text === one))
        const length = term && text.length === word.length ? term.length : 0
        return [
          { text: word.slice(0, length), isMatch: true },
          { text: word.slice(length), isMatch: false },
        ]
      })
  return pieces.map(({ text, isMatch }, index) =>
    // biome-ignore lint/suspicious/noArrayIndexKey: a piece is its place in the name
    isMatch ? text && <mark key={index}>{text}</mark> : <span key={index}>{text}</span>,
  )
}

export type ShownSuggestion = Suggestion & { suggestion: GearSuggestion }

const show = (suggestion: GearSuggestion, query: string, t: Translate, listed?: string): ShownSuggestion => ({
  id: suggestion.id,
  name: suggestion.name,
  suggestion,
  icon: <Star className={suggestion.isFavorite ? 'favorite-suggestion' : undefined} />,
  label: <MarkedName name={suggestion.name} query={query} />,
  detail: (
    <span className="line">
      {listed && <Badge tone="warning">{listed}</Badge>}
      {suggestion.owned > 0 && (
        <Provider name={t('gearList.owned', '{count} owned', { count: suggestion.owned })} color={1} />
      )}
      {suggestion.category && (
        <Badge className={suggestion.owned > 0 ? 'desk' : undefined}>
          {categoryLabel(t, suggestion.category)}
        </Badge>
      )}
    </span>
  ),
})

/** `listed` says where the gear list has the first one already. */
export function useShownSuggestions(suggestions: readonly GearSuggestion[], query: string, listed?: string) {
  const { t } = useTranslation()
  return useMemo(
    () =>
      suggestions.map((suggestion, place) => show(suggestion, query, t, place === 0 ? listed : undefined)),
    [suggestions, query, t, listed],
  )
}
