import type { Agreement } from '@/data/records/customAgreements'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { clockChangeName, hasTimes, isComputed } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { useFigures } from '../useFigures'
import type { AnyEntry } from '../useTimesheet'

/** What a person should look at again, each as one sentence. */
export function useDayWarnings(
  sheet: TimesheetProject,
  agreement: Agreement | null,
  entry: AnyEntry | undefined,
): string[] {
  const { t } = useTranslation()
  const { hours, limit, money } = useFigures()
  if (!entry || !isComputed(entry) || !hasTimes(entry.dayType)) return []
  const { callTime, wrapTime, breakMinutes, netHours, restHours } = entry
  const warnings: string[] = []
  const clocks = clockChangeName(entry, t)
  if (clocks) warnings.push(clocks)
  if (callTime && callTime === wrapTime) {
    warnings.push(
      t('timeTracking.warnings.noSpan', 'Call and wrap are the same time, so there are no hours.'),
    )
  } else if (callTime && wrapTime && !netHours && breakMinutes)
    warnings.push(t('timeTracking.warnings.longBreak', 'The break is as long as the whole day.'))
  if (entry.hasMaxHoursViolation) {
    warnings.push(
      t('timeTracking.warnings.longDay', 'Longer than the {limit} hours that a day may have.', {
        limit: limit(agreement?.maxDailyHours ?? 0),
      }),
    )
  }
  if (entry.hasTurnaroundViolation) {
    const cost = Number(sheet.conditions?.turnaroundPenaltyCost) || 0
    const values = { hours: hours(restHours ?? 0), cost: money(cost) }
    warnings.push(
      cost
        ? t(
            'timeTracking.warnings.paidRest',
            'Only {hours} h of rest before this call: {cost} on top.',
            values,
          )
        : t('timeTracking.warnings.shortRest', 'Only {hours} h of rest before this call.', values),
    )
  }
  if (entry.hasMealPenalty) {
    warnings.push(
      t('timeTracking.warnings.noBreak', 'A break was missed or came late: one hour is paid for it.'),
    )
  }
  return warnings
}
