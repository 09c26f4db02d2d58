import { withDaysOfProject } from '@/core/quotes'
import { useRecord } from '@/core/records'
import type { Quote } from '@/data/records/customerQuotes'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { formatDateSpan } from '@/shared/utils/dates'

interface MovedDaysNoticeProps {
  quote: Quote
  onChange: (fields: Partial<Quote>) => void
}

/** Asks about the days of a shoot that has moved since its quote was begun: the customer accepts those that it names. */
export function MovedDaysNotice({ quote, onChange }: MovedDaysNoticeProps) {
  const { t } = useTranslation()
  useRecord(projects, quote.projectId ?? '') // draws this anew once the project has other days
  const current = withDaysOfProject(quote)
  if (current === quote) return null
  const { leistungsdatumStart, leistungsdatumEnd } = current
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
        days: formatDateSpan(leistungsdatumStart, leistungsdatumEnd),
      })}
    </Notice>
  )
}
