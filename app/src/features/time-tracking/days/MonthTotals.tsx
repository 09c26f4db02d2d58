import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { sheetNameAmong } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useCurrencySign, useFigures } from '../useFigures'
import type { Totals } from '../useTimesheet'
import './MonthTotals.css'

interface MonthTotalsProps {
  sheet: TimesheetProject
  sheets: readonly TimesheetProject[]
  day: number
  totals: Totals
}

/** The answer before the rows that give it; phones show the one that matters most. */
export function MonthTotals({ sheet, sheets, day, totals }: MonthTotalsProps) {
  const { t, tPlural } = useTranslation()
  const { hours, money } = useFigures()
  const formats = useDayFormats()
  const currency = useCurrencySign(sheet)
  return (
    <section className="time-totals" aria-label={t('timeTracking.totals.title', 'Totals of the month')}>
      <Slate className="ui-card desk">
        <SlateCell caption={t('timeTracking.totals.earned', 'Earned')} unit={currency}>
          {money(totals.pay)}
        </SlateCell>
        <SlateCell caption={t('timeTracking.totals.days', 'Days')}>{totals.days}</SlateCell>
        <SlateCell caption={t('timeTracking.totals.hours', 'Hours')}>{hours(totals.hours)}</SlateCell>
        <SlateCell caption={t('timeTracking.totals.overtime', 'Overtime')} unit="h">
          {hours(totals.overtime)}
        </SlateCell>
        <SlateCell caption={t('timeTracking.totals.perDiem', 'Per diem')} unit={currency}>
          {money(totals.perDiem)}
        </SlateCell>
      </Slate>
      <div className="brief phone">
        <p className="grow">
          <span className="secondary clip">
            {sheetNameAmong(sheets, sheet, t)}, {formats.monthName(day)}
          </span>
          <b>
            {money(totals.pay)} <small>{currency}</small>
          </b>
        </p>
        <p className="secondary">
          {tPlural('timeTracking.totals.count', totals.days, { one: '{count} day', other: '{count} days' })}
          <br />
          {hours(totals.hours)} h
        </p>
      </div>
    </section>
  )
}
