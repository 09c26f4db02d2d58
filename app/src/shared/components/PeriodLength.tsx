import { dayNumber } from '@common/wallTime'
import { useTranslation } from '@/i18n'

interface PeriodLengthProps {
  /** "YYYY-MM-DD" */
  start: string
  end: string
}

/** "2 days", below the date fields of a period; nothing for a single day. */
export function PeriodLength({ start, end }: PeriodLengthProps) {
  const { t } = useTranslation()
  const count = dayNumber(end) - dayNumber(start) + 1
  if (!(count > 1)) return null
  return (
    <p className="ui-field-hint col-span-full basis-full">
      {t('common.dayCount', '{count} days', { count })}
    </p>
  )
}
