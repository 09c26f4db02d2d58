import { dayNumber } from '@common/wallTime'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { findHandedInWeek, isWithProduction } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { weekNumber } from '@/shared/utils/calendarDays'

/** Names the weeks that another rate or rule leaves as they are. */
export function SettledWeeks({ sheet }: { sheet: TimesheetProject }) {
  const { tPlural, locale } = useTranslation()
  const mondays = [...new Set(sheet.handedInWeeks?.map(({ weekStart }) => weekStart))]
  const settled = mondays.filter((monday) => isWithProduction(findHandedInWeek(sheet, monday))).sort()
  if (!settled.length) return null
  const numbers = settled.map((monday) => String(weekNumber(dayNumber(monday))))
  return (
    <p className="secondary">
      {tPlural(
        'timeTracking.project.settledWeeks',
        settled.length,
        {
          one: 'Week {weeks} is handed in, and keeps its price.',
          other: 'Weeks {weeks} are handed in, and keep their price.',
        },
        { weeks: new Intl.ListFormat(locale).format(numbers) },
      )}
    </p>
  )
}
