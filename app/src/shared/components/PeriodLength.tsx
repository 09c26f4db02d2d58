import { dayNumber } from '@common/wallTime'
import { useTranslation } from '@/i18n'

interface PeriodLengthProps {
  /** "YYYY-MM-DD" */
  start: string
  end: string
  /** How many of its days count, where some are free; otherwise all of them. */
  count?: number
}

/** "2 days", below the date fields of a period; nothing for a single day. */
export function PeriodLength({ start, end, count }: PeriodLengthProps) {
  const { tPlural } = useTranslation()
  const all = dayNumber(end) - dayNumber(start) + 1
  if (!(all > 1)) return null
  return (
    <p className="ui-field-hint col-span-full basis-full">
      {tPlural('common.dayCount', count ?? all, { one: '{count} day', other: '{count} days' })}
    </p>
  )
}
