import { TriangleAlert } from 'lucide-react'
import { useTranslation } from '@/i18n'
import './SubrentalMissingBadge.css'

interface SubrentalMissingBadgeProps {
  count: number | undefined
  /** Words stand beside the number. */
  isWhole: boolean
  onClick: () => void
}

/** How much never came back, and the way to what is known of it. */
export function SubrentalMissingBadge({ count = 0, isWhole, onClick }: SubrentalMissingBadgeProps) {
  const { t, tPlural } = useTranslation()
  if (!(count > 0)) return null
  const label = t('checklists.returnFollowup.subrental.badge', '⚠ {count} missing', { count })
  return (
    <button
      type="button"
      className="ui-badge tone-warning missing-badge"
      aria-label={label}
      title={label}
      onClick={onClick}
    >
      <TriangleAlert aria-hidden="true" />
      {isWhole
        ? tPlural('handover.missing', count, { one: '{count} missing', other: '{count} missing' })
        : count}
    </button>
  )
}
