import { useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'

interface MissingItemDayBadgeProps {
  itemName: string
  /** 1 on the day on which the return was finalised. */
  dayCount: number
}

/** Gets louder: after a week a missing item has to be settled. */
export function MissingItemDayBadge({ itemName, dayCount }: MissingItemDayBadgeProps) {
  const { t, tPlural } = useTranslation()
  const tone = dayCount > 6 ? 'error' : dayCount > 3 ? 'warning' : undefined
  return (
    <span
      role="status"
      aria-label={tPlural(
        'checklists.returnFollowup.daysBadge.ariaLabel',
        dayCount,
        { one: '{item} missing for {count} day', other: '{item} missing for {count} days' },
        { item: itemName },
      )}
    >
      <Badge {...(tone && { tone })}>
        {t('checklists.returnFollowup.daysBadge.format', 'Missing · Day {count}', { count: dayCount })}
      </Badge>
    </span>
  )
}
