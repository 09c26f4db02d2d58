/*
 * Runs a help search for the query and shows what it finds, with a choice of categories above the
 * list. The effect starts the search, the results come back through the content hook, and the ids
 * drawn from them are narrowed by the chosen categories before the first one becomes the best
 * answer. Every way to a topic goes through one function that notes the search before it
 * navigates. Two pieces of state hold a query in place of a yes or no, so they stop applying by
 * themselves as soon as the query changes.
 */
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { Link } from 'react-router'
import type { Locale, Translate } from '@/i18n'
import { Button } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { TopicSummary } from './data/helpTopic'
import { type HelpCategory, helpCategories, topicMeta } from './data/topicMeta'
import { useHelpContent } from './data/useHelpContent'
import { CategoryChips } from './search/CategoryChips'
import { useNotedSearch } from './search/useNotedSearch'
import { TopicArticle } from './TopicArticle'
import { TopicLinkList } from './TopicLinkList'
import './HelpPanel.css'
import './HelpResults.css'

/**
 * Also the index of the first answer that "Show all" adds: indexes 0 to 7 are on the screen
 * before, so 8 is the first new one.
 */
const shownAtOnce = 8

/**
 * Undefined for an id without an entry in the map. Such a result is counted in no category and
 * drops out of the list once a category is chosen.
 */
const categoryOf = (id: string) => topicMeta.get(id)?.category

/** How many results each category has, in the order of the categories; empty ones are left out. */
const countByCategory = (ids: readonly string[]): ReadonlyMap<HelpCategory, number> =>
  new Map(
    helpCategories
      .map((category) => [category, ids.filter((id) => categoryOf(id) === category).length] as const)
      .filter(([, count]) => count > 0),
  )

interface HelpResultsProps {
  query: string
  /** Opens the best answer as soon as it is known. */
  opensFirst: boolean
  lang: Locale
  topics: readonly TopicSummary[]
  from: string
  onNavigate: (topicId: string) => void
  t: Translate
}

/** What fits a question. Where there is room, the best answer is open beside the list. */
export function HelpResults({ query, opensFirst, lang, topics, from, onNavigate, t }: HelpResultsProps) {
  const { searchResults, search } = useHelpContent(lang)
  // The query whose search has finished. Comparing it with the current query gives "still
  // searching" in the same render in which the query changes, with no reset needed.
  const [answered, setAnswered] = useState('')
  // The query for which the full list was asked for. Another query no longer matches it, so its
  // list starts short again.
  const [allFor, setAllFor] = useState('')
  const [wanted, setWanted] = useState<readonly HelpCategory[]>([])
  const isWide = useMediaQuery('(min-width: 1024px)')
  const answers = useRef<HTMLElement>(null)

  useEffect(() => {
    // Each run of the effect has its own flag. When a slow search for an older query ends after a
    // newer one has begun, its flag is already false and it can't mark the old query as answered.
    let isCurrent = true
    void search(query).then(() => isCurrent && setAnswered(query))
    return () => {
      isCurrent = false
    }
  }, [search, query])

  const found = useMemo(() => searchResults.map(({ key }) => key), [searchResults])
  const counts = useMemo(() => countByCategory(found), [found])
  // The outcome stays null until the search for this very query is done. After that it tells
  // whether anything was found, counted before the categories narrow the list.
  const noteSearch = useNotedSearch(query, answered === query ? found.length > 0 : null)
  const open = (id: string) => {
    noteSearch()
    onNavigate(id)
  }
  const ask = (
    <p className="help-ask">
      {t('help.notThere', 'Not there?')} <Link to="/help/support">{t('help.askUs', 'Ask us')}</Link>
    </p>
  )

  // A category that has no results for these words any more hides nothing.
  const chosen = wanted.filter((category) => counts.has(category))
  // Keeps the order of the search, so the first id that remains is the best answer within the
  // chosen categories. With none chosen, everything found stays.
  const ids = chosen.length
    ? found.filter((id) => chosen.some((category) => category === categoryOf(id)))
    : found
  const best = ids[0]
  // An effect event sees the latest best answer and callback without being a dependency. Choosing
  // a category changes the best answer, but doesn't make the effect below open a topic again.
  const openBest = useEffectEvent(() => best && open(best))
  const isAnswered = answered === query
  // Runs when the query turns from unanswered to answered, or when opening first is switched on.
  // If nothing was found, nothing opens.
  useEffect(() => {
    if (opensFirst && isAnswered) openBest()
  }, [opensFirst, isAnswered])
  // With 8 answers the list is whole and has no button; with 9 it shows 8 and the button.
  const isWhole = allFor === query || ids.length <= shownAtOnce
  const showAll = () => {
    // The new rows must be in the document before the next line looks for them. Without the flush,
    // the button at index 8 would still be "Show all" itself.
    flushSync(() => setAllFor(query))
    // The button is gone: the keyboard goes on where the new answers begin.
    answers.current?.querySelectorAll('button')[shownAtOnce]?.focus()
  }
  return (
    <>
      {/* The element is always there: a screen reader tells only what changes in it. */}
      <div className={best ? 'sr-only' : 'help-none'} role="status">
        {!best && answered === query && (
          <>
            {t('help.nothing', 'Nothing fits “{query}”', { query: query.trim() })}
            {ask}
          </>
        )}
      </div>
      {best && (
        <>
          <CategoryChips counts={counts} chosen={chosen} onChange={setWanted} t={t} />
          <div className="help-columns">
            <nav ref={answers} aria-label={t('help.answers', 'Answers')}>
              <TopicLinkList
                title={t('help.answers', 'Answers')}
                topicIds={isWhole ? ids : ids.slice(0, shownAtOnce)}
                allTopics={searchResults}
                currentId={isWide ? best : null}
                query={query}
                onNavigate={open}
              />
              {!isWhole && (
                <Button variant="link" onClick={showAll}>
                  {t('help.showAll', 'Show all')}
                </Button>
              )}
              {ask}
            </nav>
            {isWide && (
              <TopicArticle id={best} lang={lang} topics={topics} from={from} onNavigate={open} t={t} />
            )}
          </div>
        </>
      )}
    </>
  )
}
