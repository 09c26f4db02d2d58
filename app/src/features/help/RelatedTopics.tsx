/*
 * Offers links to other topics in one of two ways: ranked by what they share with a topic, or
 * named by a section. Both end in the same row of buttons, which draws just the topics it is
 * handed.
 */
import { useMemo } from 'react'
import type { Translate } from '@/i18n'
import type { TopicSummary } from './data/helpTopic'
import { rankRelatedTopics } from './data/rankRelatedTopics'
import { TopicIcon } from './TopicIcon'
import './RelatedTopics.css'

/**
 * Two ranked topics show nothing at all, three show the row.
 */
const fewestRelated = 3

interface LinksProps {
  allTopics: readonly TopicSummary[]
  onNavigate?: (topicId: string) => void
  t: Translate
}

function SeeAlso({ allTopics, onNavigate, t }: LinksProps) {
  return (
    <div className="help-also">
      <span className="caps">{t('help.seeAlso', 'See also')}</span>
      {allTopics.map(({ id, title }) => (
        <button key={id} type="button" onClick={() => onNavigate?.(id)}>
          <TopicIcon topicId={id} />
          {title}
        </button>
      ))}
    </div>
  )
}

/** Topics that have much in common with this one. */
export function RelatedTopics({ topicId, allTopics, ...rest }: LinksProps & { topicId: string }) {
  const related = useMemo(() => rankRelatedTopics(topicId, allTopics), [topicId, allTopics])
  return related.length < fewestRelated ? null : <SeeAlso allTopics={related} {...rest} />
}

/** The topics that a section names itself. */
export function SectionRelatedTopics({
  relatedTopics = [],
  allTopics,
  ...rest
}: LinksProps & { relatedTopics?: readonly string[] }) {
  // Keeps the order in which the section names its topics and drops ids that have no topic.
  const related = relatedTopics.flatMap((id) => allTopics.find((topic) => topic.id === id) ?? [])
  // Needs a callback as well as topics, because without one the buttons would do nothing.
  return related.length && rest.onNavigate ? <SeeAlso allTopics={related} {...rest} /> : null
}
