import { useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'

interface MissingItemDayBadgeProps {
  itemName: string
  /** 1 on the day on which the return was finalised. */
  dayCount: number
}

/** Gets louder: after a week a missing item has to be settled. */
export function MissingItemDayBadge({ itemName, dayCount }: MissingItemDayBadgeProps) {
  const { t } = useTranslation()
  const tone = dayCount > 6 ? 'error' : dayCount > 3 ? 'warning' : undefined
  const values = { item: itemName, count: dayCount }
  return (
    <span
      role="status"
      aria-label={t(
        'checklists.returnFollowup.daysBadge.ariaLabel',
        '{item} missing for {count} days',
        values,
      )}
    >
      <Badge {...(tone && { tone })}>
        {t('checklists.returnFollowup.daysBadge.format', 'Missing · Day {count}', values)}
      </Badge>
    </span>
  )
}
