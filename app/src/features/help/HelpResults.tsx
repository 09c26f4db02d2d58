import { useEffect, useMemo, useState } from 'react'
import type { Locale, Translate } from '@/i18n'
import { Button } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { TopicSummary } from './data/helpTopic'
import { useHelpContent } from './data/useHelpContent'
import { TopicArticle } from './TopicArticle'
import { TopicLinkList } from './TopicLinkList'
import './HelpPanel.css'
import './HelpResults.css'

const shownAtOnce = 8

interface HelpResultsProps {
  query: string
  lang: Locale
  topics: readonly TopicSummary[]
  from: string
  onNavigate: (topicId: string) => void
  t: Translate
}

/** What fits a question. Where there is room, the best answer is open beside the list. */
export function HelpResults({ query, lang, topics, from, onNavigate, t }: HelpResultsProps) {
  const { searchResults, search } = useHelpContent(lang)
  const [answered, setAnswered] = useState('')
  const [allFor, setAllFor] = useState('')
  const isWide = useMediaQuery('(min-width: 1024px)')

  useEffect(() => {
    let isCurrent = true
    void search(query).then(() => isCurrent && setAnswered(query))
    return () => {
      isCurrent = false
    }
  }, [search, query])

  const ids = useMemo(() => searchResults.map(({ key }) => key), [searchResults])
  const best = ids[0]
  if (!best)
    return (
      <p className="help-none" role="status">
        {answered === query && t('help.nothing', 'Nothing fits “{query}”', { query: query.trim() })}
      </p>
    )
  const isWhole = allFor === query || ids.length <= shownAtOnce
  return (
    <div className="help-columns">
      <nav aria-label={t('help.answers', 'Answers')}>
        <TopicLinkList
          title={t('help.answers', 'Answers')}
          topicIds={isWhole ? ids : ids.slice(0, shownAtOnce)}
          allTopics={searchResults}
          currentId={isWide ? best : null}
          query={query}
          onNavigate={onNavigate}
        />
        {!isWhole && (
          <Button variant="link" onClick={() => setAllFor(query)}>
            {t('help.showAll', 'Show all')}
          </Button>
        )}
      </nav>
      {isWide && (
        <TopicArticle id={best} lang={lang} topics={topics} from={from} onNavigate={onNavigate} t={t} />
      )}
    </div>
  )
}
