import { MessageSquare } from 'lucide-react'
import { useTranslation } from '@/i18n'

/** Stands where people have written about something; a press shows what. */
export function CommentCount({ count, onClick }: { count: number; onClick?: () => void }) {
  const { tPlural } = useTranslation()
  const label = tPlural('comments.count', count, { one: '{count} comment', other: '{count} comments' })
  return (
    <button
      type="button"
      className="comment-count"
      data-part="comments"
      title={label}
      aria-label={label}
      // Rows are reached by the arrows: their menu has the comments too.
      tabIndex={onClick ? undefined : -1}
      onClick={onClick}
    >
      <MessageSquare aria-hidden="true" />
      {count}
    </button>
  )
}
