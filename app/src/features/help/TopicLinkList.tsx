/*
 * Draws a card with a heading and one button for each topic. The caller decides which topics
 * appear and in what order through the ids, and the titles and texts are looked up in the full
 * list. A press hands the id back to the caller, which does the navigating.
 */
import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { Marked } from '@/shared/components/Marked'
import type { TopicSummary } from './data/helpTopic'
import { HelpAnswer } from './HelpAnswer'
import { TopicIcon } from './TopicIcon'
import './TopicLinkList.css'

interface TopicLinkListProps {
  title: string
  /** Stands behind the title of the list. */
  note?: string
  /** Ids without a topic are left out. */
  topicIds: readonly string[]
  /**
   * Where the ids are looked up; it may hold many more topics than are shown.
   */
  allTopics: readonly TopicSummary[]
  onNavigate: (id: string) => void
  icon?: ReactNode
  /**
   * The topic that is open now. Null, undefined or an id that isn't in the list marks no row.
   */
  currentId?: string | null
  /** What was searched for; marked in the titles. */
  query?: string
  /** Shows what each topic answers, in place of its subtitle. */
  withAnswers?: boolean
}

export function TopicLinkList({
  title,
  note,
  topicIds,
  allTopics,
  onNavigate,
  icon,
  currentId,
  query = '',
  withAnswers = false,
}: TopicLinkListProps) {
  // The order is that of the ids, not of the full list. Each id should appear once, since the
  // topic's id is also the React key of its row. The full list is searched again for each id,
  // which suits short lists.
  const topics = topicIds.flatMap((id) => allTopics.find((topic) => topic.id === id) ?? [])
  return (
    <section className="ui-card help-list">
      <header>
        {icon}
        <h2>{title}</h2>
        {note && <span className="muted">{note}</span>}
      </header>
      {topics.map((topic) => (
        <button
          key={topic.id}
          type="button"
          aria-current={topic.id === currentId || undefined}
          onClick={() => onNavigate(topic.id)}
        >
          <TopicIcon topicId={topic.id} />
          <span className="grow">
            <b className="clip">
              <Marked text={topic.title} query={query} />
            </b>
            {withAnswers ? (
              <HelpAnswer text={topic.description} />
            ) : (
              topic.subtitle && <small className="clip">{topic.subtitle}</small>
            )}
          </span>
          <ChevronRight className="help-go" />
        </button>
      ))}
    </section>
  )
}
