import type { Translate } from '@/i18n'
import { helpCategories } from './data/topicMeta'
import { TopicMark } from './TopicIcon'
import { categoryText, categoryTitle } from './topicWords'
import './TopicLinkList.css'
import './HelpCategoryGrid.css'

interface HelpCategoryGridProps {
  t: Translate
  categories?: readonly string[]
  onCategorySelected: (id: string) => void
}

export function HelpCategoryGrid({
  t,
  categories = helpCategories,
  onCategorySelected,
}: HelpCategoryGridProps) {
  return (
    <div className="ui-card help-list help-categories">
      {categories.map((id) => (
        <button key={id} type="button" onClick={() => onCategorySelected(id)}>
          <TopicMark topicId={id} />
          <span className="grow">
            <b className="clip">{categoryTitle(t, id)}</b>
            <small>{categoryText(t, id)}</small>
          </span>
        </button>
      ))}
    </div>
  )
}
