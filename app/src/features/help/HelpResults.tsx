import { useEffect, useState } from 'react'
import type { Locale, Translate } from '@/i18n'
import { Button, Segmented } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { TopicSummary } from './data/helpTopic'
import { helpCategories, topicMeta } from './data/topicMeta'
import { useHelpContent } from './data/useHelpContent'
import { TopicArticle } from './TopicArticle'
import { TopicLinkList } from './TopicLinkList'
import { categoryTitle } from './topicWords'
import './HelpPanel.css'
import './HelpResults.css'

const shownAtOnce = 8
const categoryOf = (id: string) => topicMeta.get(id)?.category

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
  const [chosen, setChosen] = useState('')
  const isWide = useMediaQuery('(min-width: 1024px)')

  useEffect(() => {
    let isCurrent = true
    void search(query).then(() => isCurrent && setAnswered(query))
    return () => {
      isCurrent = false
    }
  }, [search, query])

  const found = searchResults.map(({ key }) => key)
  const categories = helpCategories.flatMap((id) => {
    const count = found.filter((topic) => categoryOf(topic) === id).length
    return count ? { value: id as string, label: categoryTitle(t, id), count } : []
  })
  // With the next question it may have no answers: then all count again.
  const category = categories.find(({ value }) => value === chosen)?.value ?? ''
  const ids = category ? found.filter((id) => categoryOf(id) === category) : found
  const best = ids[0]
  if (!best)
    return (
      <p className="help-none" role="status">
        {answered === query && t('help.nothing', 'Nothing fits “{query}”', { query: query.trim() })}
      </p>
    )
  const isWhole = allFor === query || ids.length <= shownAtOnce
  return (
    <>
      {categories.length > 1 && (
        <Segmented
          pills
          className="help-filter"
          label={t('help.topics', 'Topics')}
          value={category}
          onChange={setChosen}
          segments={[{ value: '', label: t('help.all', 'All') }, ...categories]}
        />
      )}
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
    </>
  )
}
