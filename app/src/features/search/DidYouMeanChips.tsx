import { useMemo } from 'react'
import type { Translate } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { type DidYouMeanCorpus, getDidYouMeanSuggestions } from '@/shared/utils/searchUtils'

interface DidYouMeanChipsProps {
  query: string
  corpus: DidYouMeanCorpus
  onSelect: (query: string) => void
  t: Translate
  maxSuggestions?: number
  className?: string
}

/** Other queries that somebody may have meant; nothing where none is close. */
export function DidYouMeanChips({
  query,
  corpus,
  onSelect,
  t,
  maxSuggestions = 3,
  className,
}: DidYouMeanChipsProps) {
  const suggestions = useMemo(
    () => getDidYouMeanSuggestions(query, corpus, { maxSuggestions }),
    [query, corpus, maxSuggestions],
  )
  if (!suggestions.length) return null
  return (
    <p className={classNames('did-you-mean', className)}>
      {t('search.didYouMean.label', 'Did you mean:')}
      {suggestions.map(({ suggestion }) => (
        <button key={suggestion} type="button" className="ui-button sm" onClick={() => onSelect(suggestion)}>
          {suggestion}
        </button>
      ))}
    </p>
  )
}
