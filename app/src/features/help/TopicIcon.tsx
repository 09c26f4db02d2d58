import { CircleHelp } from 'lucide-react'
import { categoryIcons, type HelpCategory, topicMeta } from './data/topicMeta'
import './TopicIcon.css'

interface TopicIconProps {
  /** The id of a topic or a category. */
  topicId: string
  className?: string
}

export function TopicIcon({ topicId, className = 'help-icon' }: TopicIconProps) {
  const Icon =
    topicMeta.get(topicId)?.icon ??
    (Object.hasOwn(categoryIcons, topicId) ? categoryIcons[topicId as HelpCategory] : CircleHelp)
  return <Icon className={className} />
}

/** The icon on a tile in the brand's color. */
export const TopicMark = ({ topicId }: { topicId: string }) => (
  <span className="help-mark">
    <TopicIcon topicId={topicId} />
  </span>
)
