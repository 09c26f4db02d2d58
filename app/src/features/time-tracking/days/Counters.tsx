import { toDay } from '@common/wallTime'
import { TriangleAlert } from 'lucide-react'
import { memo, useMemo } from 'react'
import type { Agreement } from '@/data/records/customAgreements'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { trackingCounters } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { useFigures } from '../useFigures'
import type { AnyEntry } from '../useTimesheet'
import './Counters.css'

interface CountersProps {
  sheet: TimesheetProject
  agreement: Agreement | null
  /** All days of the engagement. */
  entries: readonly AnyEntry[]
  day: number
}

/** What the engagement has run up besides its pay. */
export const Counters = memo(function Counters({ sheet, agreement, entries, day }: CountersProps) {
  const { t } = useTranslation()
  const { hours, limit, number } = useFigures()
  const year = Number(toDay(day).slice(0, 4))
  const { vacation, azv, rest, yearlyOvertime } = useMemo(
    () => trackingCounters(entries, sheet, agreement, year),
    [entries, sheet, agreement, year],
  )
  const accounts = [
    { name: t('timeTracking.counters.vacation', 'Vacation'), account: vacation },
    { name: t('timeTracking.counters.azv', 'Earned days off'), account: azv },
    { name: t('timeTracking.counters.rest', 'Rest days for Sundays and holidays'), account: rest },
  ]
  const isFull = yearlyOvertime && yearlyOvertime.hours >= yearlyOvertime.limit
  return (
    <section className="time-counters ui-card" aria-label={t('timeTracking.counters.title', 'Counters')}>
      <dl>
        {accounts.map(
          ({ name, account }) =>
            account &&
            account.earned + account.taken > 0 && (
              <div key={name}>
                <dt>{name}</dt>
                <dd>
                  {t('timeTracking.counters.taken', '{taken} of {earned} taken', {
                    taken: account.taken,
                    earned: number(account.earned),
                  })}
                </dd>
              </div>
            ),
        )}
        {yearlyOvertime && (
          <div className={isFull ? 'warn' : undefined}>
            <dt>
              {isFull && <TriangleAlert aria-hidden="true" />}
              {t('timeTracking.counters.year', 'Overtime in {year}', { year: String(year) })}
            </dt>
            <dd>
              {t('timeTracking.day.ofLimit', '{hours} of {limit} h', {
                hours: hours(yearlyOvertime.hours),
                limit: limit(yearlyOvertime.limit),
              })}
            </dd>
          </div>
        )}
      </dl>
      {isFull && (
        <p className="secondary">
          {t(
            'timeTracking.counters.full',
            'The agreement allows no more overtime this year. Talk to production.',
          )}
        </p>
      )}
    </section>
  )
})
