/*
 * Renders what can be chosen before a query exists: remembered searches, which can be forgotten
 * one by one, and words that narrow a search. A remembered search goes to onSearch as a whole,
 * while a modifier goes to onBegin as a mere start. The history belongs to useSearchHistory, whose
 * two ways of forgetting read it again, and that redraws the list here.
 */
import { History, Pin, X } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { useSearchHistory } from './searchHistory'

interface SearchStartProps {
  /**
   * Gets a complete query, exactly as it was remembered.
   */
  onSearch: (query: string) => void
  /** Writes the start of a query, to go on from there. */
  onBegin: (text: string) => void
}

/** What stands here before somebody types: the last searches, and how to narrow one down. */
export function SearchStart({ onSearch, onBegin }: SearchStartProps) {
  const { t } = useTranslation()
  // The first section shows if either searches or hasUses is there: the list can be empty while
  // opened results still move up, and the button to forget those must stay within reach.
  const { searches, hasUses, forget, forgetUses } = useSearchHistory()
  const modifiers = [
    ['#project', t('search.tips.project', 'projects only')],
    ['@crew', t('search.tips.crew', 'people of your projects')],
    ['#owned', t('search.tips.owned', 'your own gear, also by serial number')],
    ['#library', t('search.tips.library', 'devices of the library')],
  ] as const
  return (
    <div className="start">
      {(searches.length > 0 || hasUses) && (
        <section>
          <h2 className="caps">{t('search.lastSearches', 'Your last searches')}</h2>
          <ul>
            {searches.map(({ query, isOften }) => (
              <li key={query}>
                <button type="button" className="line grow" onClick={() => onSearch(query)}>
                  {isOften ? <Pin aria-label={t('search.often', 'Often')} /> : <History />}
                  <span className="clip">{query}</span>
                </button>
                <IconButton
                  icon={X}
                  variant="quiet"
                  label={t('search.forget', 'Forget “{query}”', { query })}
                  onClick={() => forget(query)}
                />
              </li>
            ))}
          </ul>
          {hasUses && (
            <p className="uses">
              {t('search.usesMoveUp', 'What you open often moves up.')}{' '}
              <Button variant="link" onClick={forgetUses}>
                {t('search.forgetUses', 'Forget what I opened')}
              </Button>
            </p>
          )}
        </section>
      )}
      <section className="tips">
        <h2 className="caps">{t('search.narrow', 'Narrow it down')}</h2>
        <ul>
          {modifiers.map(([word, meaning]) => (
            <li key={word}>
              <button type="button" className="line" onClick={() => onBegin(`${word} `)}>
                <b>{word}</b> <span>{meaning}</span>
              </button>
            </li>
          ))}
        </ul>
      </section>
    </div>
  )
}
