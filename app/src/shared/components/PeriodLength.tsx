import { dayNumber } from '@common/wallTime'
import { useTranslation } from '@/i18n'

interface PeriodLengthProps {
  /** "YYYY-MM-DD" */
  start: string
  end: string
  /** How many of its days count, where some are free; otherwise all of them. */
  count?: number
}

/** "2 days" of a period; the empty text for a single day. */
export function usePeriodLength({ start, end, count }: PeriodLengthProps): string {
  const { tPlural } = useTranslation()
  const all = dayNumber(end) - dayNumber(start) + 1
  if (!(all > 1)) return ''
  return tPlural('common.dayCount', count ?? all, { one: '{count} day', other: '{count} days' })
}

/** The same, below the date fields of a period. */
export function PeriodLength(props: PeriodLengthProps) {
  const length = usePeriodLength(props)
  return length && <p className="ui-field-hint col-span-full basis-full">{length}</p>
}
