import { groupBy } from '@common/groupBy'
import { dayNumber } from '@common/wallTime'
import { useDeferredValue, useMemo } from 'react'
import { useRecords } from '@/core/records'
import { customAgreements } from '@/data/records/customAgreements'
import { type TimeEntry, timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { computeProjectEntries, type DayHoursTier, figuresIn, getDayHoursTier } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import './LoggedHours.css'

const none: TimeEntry[] = []

/** How long the user worked, by day. Years of timesheets must not hold up the calendar, so they come a moment later. */
export function useLoggedHours(): ReadonlyMap<number, DayHoursTier> {
  const sheets = useRecords(timesheetProjects)
  const entries = useDeferredValue(useRecords(timeEntries), none)
  const agreements = useRecords(customAgreements)
  return useMemo(() => {
    const byDay = groupBy(computeProjectEntries(sheets, entries, agreements), ({ date }) => dayNumber(date))
    return new Map([...byDay].map(([day, ofDay]) => [day, getDayHoursTier(ofDay)]))
  }, [sheets, entries, agreements])
}

/** "11 h", in a warning colour where that is more than a standard day. */
export function LoggedHours({ logged }: { logged?: DayHoursTier }) {
  const { t, locale } = useTranslation()
  if (!logged || logged.totalHours <= 0) return null
  const { totalHours, thresholdHours, tier } = logged
  const { hours } = figuresIn(locale)
  const label = {
    normal: t('calendar.timeOverlay.normal', 'Normal hours'),
    overtime: t('calendar.timeOverlay.overtime', 'Overtime'),
    excessive: t('calendar.timeOverlay.excessive', 'Very long day'),
  }[tier]
  const limit = `${hours(thresholdHours)} h ${t('calendar.timeOverlay.threshold', 'threshold')}`
  return (
    <small className={`logged-hours is-${tier}`} title={`${hours(totalHours)} h ${label} (${limit})`}>
      {hours(totalHours)} h<span className="sr-only"> {label}</span>
    </small>
  )
}
