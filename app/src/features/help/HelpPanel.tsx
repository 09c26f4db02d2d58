import { CornerUpLeft } from 'lucide-react'
import { useState } from 'react'
import { Navigate, useNavigate, useParams, useSearchParams } from 'react-router'
import type { Locale, Translate } from '@/i18n'
import { ButtonLink, PageHeader, Segmented } from '@/shared/components'
import { useTopLine } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { lastPlace } from '@/shared/services/lastPlace'
import { pageAt, titleOf } from './data/helpPages'
import { helpCategories, topicMeta } from './data/topicMeta'
import { useHelpIndex } from './data/useHelpIndex'
import { HelpHome } from './HelpHome'
import { HelpResults } from './HelpResults'
import { HelpSearchLine } from './search/HelpSearchLine'
import { SupportForm } from './support/SupportForm'
import { TopicArticle } from './TopicArticle'
import { TopicLinkList } from './TopicLinkList'
import { categoryTitle } from './topicWords'
import { GuidedTours } from './tours/GuidedTours'
import './HelpPanel.css'

const home = '/help/knowledge-base'
const parts = ['knowledge-base', 'tours', 'support'] as const

interface HelpPanelProps {
  t: Translate
  lang: Locale
}

export function HelpPanel({ t, lang }: HelpPanelProps) {
  const [first = '', second] = (useParams()['*'] ?? '').split('/')
  const category = useSearchParams()[0].get('category')
  const navigate = useNavigate()
  const topics = useHelpIndex(lang)
  const topicId = second || null
  const [query, setQuery] = useState('')
  const [isSubmitted, setIsSubmitted] = useState(false)
  const [from] = useState(lastPlace)
  // Smaller screens have an arrow in the line above the page.
  const isWide = useMediaQuery('(min-width: 1024px)')
  useTopLine({
    title: t('help.title', 'Help & Support'),
    parent: topicId || category ? home : from || undefined,
  })

  const part = parts.find((each) => each === (first || 'knowledge-base'))
  if (!part) return <Navigate to={`${home}/${first}`} replace />

  const shownCategory = helpCategories.find(
    (id) => id === (category ?? topicMeta.get(topicId ?? '')?.category),
  )
  const cameFrom = titleOf(pageAt(from), t)
  const openTopic = (id: string) => {
    setIsSubmitted(false) // Whoever comes back wants to see the other answers.
    void navigate(`${home}/${encodeURIComponent(id)}`)
  }
  const type = (text: string) => {
    setQuery(text)
    setIsSubmitted(false)
    if (topicId || category) void navigate(home, { replace: true })
  }

  return (
    <div className="help-page">
      <PageHeader
        title={t('help.title', 'Help & Support')}
        actions={
          from &&
          isWide && (
            <ButtonLink to={from} icon={CornerUpLeft}>
              {cameFrom ? t('help.backTo', 'Back to {page}', { page: cameFrom }) : t('help.back', 'Back')}
            </ButtonLink>
          )
        }
      />
      <Segmented
        className="help-parts"
        label={t('help.title', 'Help & Support')}
        value={part}
        onChange={(next) => void navigate(`/help/${next}`)}
        segments={[
          { value: 'knowledge-base', label: t('help.topics', 'Topics') },
          { value: 'tours', label: t('help.tour.tours', 'Tours') },
          { value: 'support', label: t('help.support.title', 'Write to us') },
        ]}
      />
      {part === 'tours' && <GuidedTours wantedId={topicId} t={t} lang={lang} />}
      {part === 'support' && <SupportForm from={from} t={t} />}
      {part === 'knowledge-base' && (
        <>
          <HelpSearchLine
            query={query}
            onChange={type}
            onSubmit={() => setIsSubmitted(!topicId && query.trim() !== '')}
            lang={lang}
            t={t}
          />
          {topicId ? (
            <div className="help-columns">
              <nav className="help-beside" aria-label={t('help.topics', 'Topics')}>
                {shownCategory && topics && (
                  <TopicLinkList
                    title={categoryTitle(t, shownCategory)}
                    topicIds={topics
                      .map(({ id }) => id)
                      .filter((id) => topicMeta.get(id)?.category === shownCategory)}
                    allTopics={topics}
                    currentId={topicId}
                    onNavigate={openTopic}
                  />
                )}
              </nav>
              <TopicArticle
                id={topicId}
                lang={lang}
                topics={topics ?? []}
                from={from}
                onNavigate={openTopic}
                t={t}
              />
            </div>
          ) : query.trim() ? (
            <HelpResults
              query={query}
              opensFirst={isSubmitted}
              lang={lang}
              topics={topics ?? []}
              from={from}
              onNavigate={openTopic}
              t={t}
            />
          ) : (
            topics && (
              <HelpHome
                topics={topics}
                from={from}
                category={shownCategory ?? null}
                onNavigate={openTopic}
                onSearch={type}
                onCategory={(id) => void navigate(id ? `${home}?category=${id}` : home)}
                lang={lang}
                t={t}
              />
            )
          )}
        </>
      )}
    </div>
  )
}
