import { Bookmark, History, X } from 'lucide-react'
import { useState } from 'react'
import { clearHelpSearches, forgetHelpSearch, useHelpSearches } from '@/core/help'
import { offerUndo } from '@/core/records'
import type { Translate } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { ageText } from '@/shared/components/ageText'
import './LastSearches.css'

const shownAtOnce = 5

interface LastSearchesProps {
  onSearch: (query: string) => void
  t: Translate
}

/** What somebody looked for before; first what they saved. */
export function LastSearches({ onSearch, t }: LastSearchesProps) {
  const { saved, recent } = useHelpSearches()
  const [isWhole, setIsWhole] = useState(false)
  if (!saved.length && !recent.length) return null
  const entries = [
    ...saved.map(({ id, query }) => ({ id, query, Icon: Bookmark, age: '' })),
    ...recent.map(({ id, query, searchedAt }) => ({ id, query, Icon: History, age: ageText(t, searchedAt) })),
  ]
  const shown = isWhole ? entries : entries.slice(0, shownAtOnce)
  return (
    <aside className="help-searches" aria-label={t('search.lastSearches', 'Your last searches')}>
      <header>
        <h2 className="caps">{t('search.lastSearches', 'Your last searches')}</h2>
        {recent.length > 1 && (
          <Button
            variant="link"
            onClick={() => offerUndo(t('help.searches.cleared', 'Searches forgotten'), clearHelpSearches())}
          >
            {t('help.searches.clear', 'Forget all')}
          </Button>
        )}
      </header>
      <ul>
        {shown.map(({ id, query, Icon, age }) => (
          <li key={id}>
            <button type="button" onClick={() => onSearch(query)}>
              <Icon />
              <span className="grow clip">{query}</span>
              <small className="muted">{age}</small>
            </button>
            <IconButton
              icon={X}
              size="sm"
              label={t('search.forget', 'Forget “{query}”', { query })}
              onClick={() => forgetHelpSearch(id)}
            />
          </li>
        ))}
      </ul>
      {entries.length > shown.length && (
        <Button variant="link" onClick={() => setIsWhole(true)}>
          {t('help.showAll', 'Show all')}
        </Button>
      )}
    </aside>
  )
}
