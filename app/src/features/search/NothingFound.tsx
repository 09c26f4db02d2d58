import type { SearchAnswer } from '@/core/search'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { DidYouMeanChips } from './DidYouMeanChips'
import { ZorbitSearching } from './ZorbitSearching'

interface NothingFoundProps {
  answer: SearchAnswer
  onSearch: (query: string) => void
  /** Set where results are left out: shows them all. */
  onShowAll: (() => void) | null
}

/** Says what could be meant, and never leaves somebody without a way on. */
export function NothingFound({ answer: { asked, corpus, instead }, onSearch, onShowAll }: NothingFoundProps) {
  const { t } = useTranslation()
  return (
    <div className="nothing" role="status">
      <ZorbitSearching t={t} />
      <h2>
        {t('search.nothing', 'Nothing fits “{query}”', {
          query: asked.length > 60 ? `${asked.slice(0, 60)}…` : asked,
        })}
      </h2>
      {onShowAll ? (
        <Button onClick={onShowAll}>{t('search.everywhere', 'Search everywhere')}</Button>
      ) : instead.length > 0 ? (
        <p className="did-you-mean">
          {t('search.didYouMean.label', 'Did you mean:')}
          {instead.map(({ query, count }) => (
            <Button key={query} size="sm" onClick={() => onSearch(query)}>
              {query} <small className="muted">{count}</small>
            </Button>
          ))}
        </p>
      ) : (
        <DidYouMeanChips query={asked} corpus={corpus} onSelect={onSearch} t={t} />
      )}
      <p className="muted">{t('search.notTrash', 'Projects in the trash are not searched.')}</p>
    </div>
  )
}
