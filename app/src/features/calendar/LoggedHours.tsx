import { useDeferredValue, useMemo } from 'react'
import { useRecords } from '@/core/records'
import { customAgreements } from '@/data/records/customAgreements'
import { type TimeEntry, timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { computeProjectEntries, type DayHoursTier, figuresIn, hoursByDay } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { isOfProject } from './useHoursLink'
import './LoggedHours.css'

const none: TimeEntry[] = []

export const noHours: ReadonlyMap<number, DayHoursTier> = new Map()

/**
 * How long the user worked, by day, on everything or on one project. Years of timesheets must not hold up the calendar,
 * so they come a moment later.
 */
export function useLoggedHours(projectId?: string): ReadonlyMap<number, DayHoursTier> {
  const sheets = useRecords(timesheetProjects)
  const entries = useDeferredValue(useRecords(timeEntries), none)
  const agreements = useRecords(customAgreements)
  return useMemo(() => {
    const all = computeProjectEntries(sheets, entries, agreements)
    if (!projectId) return hoursByDay(all, sheets)
    const own = new Set(sheets.filter((sheet) => isOfProject(sheet, projectId)).map(({ id }) => id))
    return hoursByDay(
      all.filter(({ timesheetProjectId }) => own.has(timesheetProjectId)),
      sheets,
    )
  }, [sheets, entries, agreements, projectId])
}

/** How a day's hours are written, and against which limit they count. */
export function useHoursText() {
  const { t, locale } = useTranslation()
  return ({ totalHours, thresholdHours, tier }: DayHoursTier) => {
    const { hours, limit: limitText } = figuresIn(locale)
    const label = {
      normal: t('calendar.timeOverlay.normal', 'Normal hours'),
      overtime: t('calendar.timeOverlay.overtime', 'Overtime'),
      excessive: t('calendar.timeOverlay.excessive', 'Very long day'),
    }[tier]
    const total = `${hours(totalHours)} h`
    const limit = `${limitText(thresholdHours)} h ${t('calendar.timeOverlay.threshold', 'threshold')}`
    return { total, label, title: `${total} ${label} (${limit})` }
  }
}

/** "11 h", in a warning colour where the day was long. */
export function LoggedHours({ logged }: { logged?: DayHoursTier }) {
  const textOf = useHoursText()
  if (!logged || logged.totalHours <= 0) return null
  const { total, label, title } = textOf(logged)
  return (
    <small className={`logged-hours is-${logged.tier}`} title={title}>
      {total}
      <span className="sr-only"> {label}</span>
    </small>
  )
}
