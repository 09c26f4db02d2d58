/*
 * A button that shows a topic's icon, its title and, if there is one, its description.
 */
import type { TopicSummary } from './data/helpTopic'
import { HelpAnswer } from './HelpAnswer'
import { TopicMark } from './TopicIcon'
import './KnowledgeBaseTile.css'

interface KnowledgeBaseTileProps {
  /**
   * Asks for no more than the tile draws; without a description the line below the title is left
   * out.
   */
  topic: Pick<TopicSummary, 'id' | 'title'> & { description?: string }
  /**
   * Gets the same topic object that was passed in.
   */
  onOpen: (topic: KnowledgeBaseTileProps['topic']) => void
}

export function KnowledgeBaseTile({ topic, onOpen }: KnowledgeBaseTileProps) {
  return (
    <button type="button" className="help-tile" onClick={() => onOpen(topic)}>
      <TopicMark topicId={topic.id} />
      <span className="grow">
        <b>{topic.title}</b>
        {topic.description && <HelpAnswer text={topic.description} />}
      </span>
    </button>
  )
}
