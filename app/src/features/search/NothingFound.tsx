import type { SearchAnswer } from '@/core/search'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { DidYouMeanChips } from './DidYouMeanChips'

interface NothingFoundProps {
  answer: SearchAnswer
  onSearch: (query: string) => void
  /** Set where results are left out: shows them all. */
  onShowAll: (() => void) | null
}

/** Says what could be meant, and never leaves somebody without a way on. */
export function NothingFound({ answer: { asked, corpus, instead }, onSearch, onShowAll }: NothingFoundProps) {
  const { t, tPlural } = useTranslation()
  return (
    <div className="nothing" role="status">
      <h2>
        {t('search.nothing', 'Nothing fits “{query}”', {
          query: asked.length > 60 ? `${asked.slice(0, 60)}…` : asked,
        })}
      </h2>
      {onShowAll ? (
        <Button onClick={onShowAll}>{t('search.everywhere', 'Search everywhere')}</Button>
      ) : instead.length > 0 ? (
        <ul>
          {instead.map(({ query, count }) => (
            <li key={query}>
              <button type="button" className="ui-button link" onClick={() => onSearch(query)}>
                {query}
              </button>{' '}
              <span className="muted">
                {tPlural('search.finds', count, { one: 'finds {count}', other: 'finds {count}' })}
              </span>
            </li>
          ))}
        </ul>
      ) : (
        <DidYouMeanChips query={asked} corpus={corpus} onSelect={onSearch} t={t} />
      )}
      <p className="muted">{t('search.notTrash', 'Projects in the trash are not searched.')}</p>
    </div>
  )
}
