/*
 * Loads one help topic and lays it out: title, lead, a button to the page it is about, the
 * sections, a footer, the rating and related topics. What was read is kept with the id and
 * language it belongs to, and each render compares these with the props. Until they match, a
 * skeleton stands in.
 */
import { useEffect, useState } from 'react'
import type { Locale, Translate } from '@/i18n'
import { ButtonLink, EmptyState, Skeleton } from '@/shared/components'
import { Reading } from '@/shared/components/Reading'
import { getHelpTopic } from './data/HelpContentLoader'
import { addressOf, titleOf } from './data/helpPages'
import type { HelpTopic, TopicSummary } from './data/helpTopic'
import { topicMeta } from './data/topicMeta'
import { HelpText } from './HelpText'
import { RelatedTopics } from './RelatedTopics'
import { TopicRating } from './TopicRating'
import { TopicSection } from './TopicSection'
import './TopicArticle.css'

interface TopicArticleProps {
  id: string
  lang: Locale
  topics: readonly TopicSummary[]
  from: string
  onNavigate: (topicId: string) => void
  t: Translate
}

/** The answer of a help topic, with the way to the place that it is about. */
export function TopicArticle({ id, lang, topics, from, onNavigate, t }: TopicArticleProps) {
  // Undefined means that nothing has been read yet; a null topic inside means that the reading is
  // over and brought no topic. The first shows the skeleton, the second the message that there is
  // no such topic.
  const [read, setRead] = useState<{ id: string; lang: Locale; topic: HelpTopic | null }>()
  useEffect(() => {
    // Going from one topic to the next sets the old flag to false, so an answer that comes late
    // can't replace the newer topic.
    let isCurrent = true
    void getHelpTopic(id, lang).then((topic) => isCurrent && setRead({ id, lang, topic }))
    return () => {
      isCurrent = false
    }
  }, [id, lang])

  // After a change of id or language, the first render still holds the earlier topic, as the
  // effect runs later. This check keeps that text from showing under the new id.
  if (read?.id !== id || read.lang !== lang) {
    return (
      <div className="ui-card help-article">
        <Skeleton />
      </div>
    )
  }
  const { topic } = read
  if (!topic) {
    return (
      <EmptyState
        illustration="search"
        title={t('help.missing', 'There is no such topic')}
        description={t('help.missingText', 'It may have another name now. Type what you are looking for.')}
      />
    )
  }
  // Only the first page of a topic gets a button. A topic without pages, or a page without an
  // address, gets none.
  const page = topicMeta.get(id)?.pages[0]
  const place = page && addressOf(page, from)
  // One section that names related topics is enough to leave out the ranked ones at the end.
  const hasOwnLinks = topic.sections.some(({ relatedTopics }) => relatedTopics?.length)
  return (
    <Reading className="ui-card help-article">
      <h1>{topic.title}</h1>
      <p className="lead">
        <HelpText text={topic.description} />
      </p>
      {place && (
        <ButtonLink to={place} variant="primary">
          {t('help.open', 'Open {page}', { page: titleOf(page, t) })}
        </ButtonLink>
      )}
      {topic.sections.map((section) => (
        <TopicSection key={section.id} section={section} allTopics={topics} onNavigate={onNavigate} t={t} />
      ))}
      {topic.footer && (
        <p className="help-last">
          <HelpText text={topic.footer} />
        </p>
      )}
      <TopicRating key={id} topicId={id} t={t} />
      {!hasOwnLinks && <RelatedTopics topicId={id} allTopics={topics} onNavigate={onNavigate} t={t} />}
    </Reading>
  )
}
