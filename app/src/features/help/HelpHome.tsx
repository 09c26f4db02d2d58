import { Link } from 'react-router'
import { useAuthState } from '@/data/auth'
import type { Locale, Translate } from '@/i18n'
import { Segmented } from '@/shared/components'
import { LegalLinks } from '@/shared/components/LegalLinks'
import { titledPageAt, titleOf, topicsFor } from './data/helpPages'
import type { TopicSummary } from './data/helpTopic'
import { type HelpCategory, helpCategories, topicMeta } from './data/topicMeta'
import { HelpCategoryGrid } from './HelpCategoryGrid'
import { LastSearches } from './search/LastSearches'
import { TopicLinkList } from './TopicLinkList'
import { categoryTitle } from './topicWords'
import { PageTour } from './tours/PageTour'
import './HelpHome.css'

interface HelpHomeProps {
  topics: readonly TopicSummary[]
  /** The address that somebody came from. */
  from: string
  category: HelpCategory | null
  onNavigate: (topicId: string) => void
  onSearch: (query: string) => void
  onCategory: (id: string) => void
  lang: Locale
  t: Translate
}

/** Begins with the page that somebody came from; then all topics, by category. */
export function HelpHome({
  topics,
  from,
  category,
  onNavigate,
  onSearch,
  onCategory,
  lang,
  t,
}: HelpHomeProps) {
  const idsOf = (id: HelpCategory) =>
    topics.map((topic) => topic.id).filter((topic) => topicMeta.get(topic)?.category === id)
  const categories = helpCategories.filter((id) => idsOf(id).length)
  const here = topicsFor(from, topics)
  const { isAdmin } = useAuthState().user ?? {}

  if (category) {
    return (
      <div className="help-home">
        <Segmented
          pills
          label={t('help.topics', 'Topics')}
          value={category as string}
          onChange={onCategory}
          segments={[
            { value: '', label: t('help.all', 'All') },
            ...categories.map((id) => ({
              value: id as string,
              label: categoryTitle(t, id),
              count: idsOf(id).length,
            })),
          ]}
        />
        <TopicLinkList
          title={categoryTitle(t, category)}
          topicIds={idsOf(category)}
          allTopics={topics}
          onNavigate={onNavigate}
          withAnswers
        />
      </div>
    )
  }
  return (
    <div className="help-home">
      <div className="help-start">
        <div>
          {here.length > 0 && (
            <TopicLinkList
              title={titleOf(titledPageAt(from), t) ?? ''}
              note={t('help.cameFrom', 'where you came from')}
              topicIds={here}
              allTopics={topics}
              onNavigate={onNavigate}
              withAnswers
            />
          )}
          <PageTour from={from} lang={lang} t={t} />
        </div>
        <LastSearches onSearch={onSearch} t={t} />
      </div>
      <h2>{t('help.allTopics', 'All topics')}</h2>
      <HelpCategoryGrid t={t} categories={categories} onCategorySelected={onCategory} />
      <footer className="help-foot">
        <Link to="/documentation">{t('navigation.pages.documentation', 'Documentation')}</Link>
        <Link to="/settings#keyboard">{t('help.keys', 'Keyboard shortcuts')}</Link>
        {isAdmin && (
          <>
            <Link to="/admin/feedback">{t('navigation.pages.adminFeedback', 'Feedback')}</Link>
            <Link to="/admin/search-analytics">{t('navigation.pages.adminSearch', 'Search Analytics')}</Link>
          </>
        )}
        <LegalLinks />
        <span className="muted">{t('help.onDevice', 'All help is on this device')}</span>
      </footer>
    </div>
  )
}
