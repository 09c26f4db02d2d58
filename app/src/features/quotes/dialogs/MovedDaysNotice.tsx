import { withDaysOfProject } from '@/core/quotes'
import { useRecord } from '@/core/records'
import { isPast } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDateSpan } from '@/shared/utils/dates'

interface MovedDaysNoticeProps {
  quote: Quote
  onChange: (fields: Partial<Quote>) => void
}

/**
 * Asks about the days of a shoot that has moved since its quote was begun, and of the last job on the copy for the next one:
 * the customer accepts those that the quote names.
 */
export function MovedDaysNotice({ quote, onChange }: MovedDaysNoticeProps) {
  const { t } = useTranslation()
  useRecord(projects, quote.projectId ?? '') // draws this anew once the project has other days
  const current = withDaysOfProject(quote)
  const today = useToday()
  const { leistungsdatumStart, leistungsdatumEnd } = current
  const days = formatDateSpan(leistungsdatumStart, leistungsdatumEnd)
  if (current === quote) {
    return isPast(quote, today) ? (
      <Notice tone="warning">
        {t('quotes.send.pastDays', 'The days that it offers are over: {days}.', { days })}
      </Notice>
    ) : null
  }
  return (
    <Notice
      tone="warning"
      actions={
        <Button size="sm" onClick={() => onChange({ leistungsdatumStart, leistungsdatumEnd })}>
          {t('invoices.doubt.takeDays', 'Take them')}
        </Button>
      }
    >
      {t('invoices.doubt.otherDays', 'Its project has other days by now: {days}.', {
        days,
      })}
    </Notice>
  )
}
