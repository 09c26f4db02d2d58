import { useTranslation } from '@/i18n'
import { formatPeriodInWords } from '@/shared/utils/dates'

interface PeriodInWordsProps {
  /** "YYYY-MM-DD" */
  start: string
  end: string
}

const dayLength = 24 * 60 * 60 * 1000

/** "Wed 9 – Thu 10 Dec, 2 days", below date fields, which write days as the browser does. */
export function PeriodInWords({ start, end }: PeriodInWordsProps) {
  const { t, locale } = useTranslation()
  if (!start || (end && end < start)) return null
  const count = end ? Math.round((Date.parse(end) - Date.parse(start)) / dayLength) + 1 : 1
  const days = count > 1 && t('common.dayCount', '{count} days', { count })
  return (
    <p className="ui-field-hint col-span-full basis-full">
      {[formatPeriodInWords(start, end, locale), days].filter(Boolean).join(', ')}
    </p>
  )
}
