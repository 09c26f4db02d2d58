import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Translate } from '@/i18n'
import { formatDate } from '@/shared/utils/dates'

/**
 * What a timesheet is called among others. Somebody with two roles in a project has two of the same name; a production that
 * comes again each year brings the same role, too.
 */
export function sheetNameAmong(
  sheets: readonly TimesheetProject[],
  sheet: TimesheetProject,
  t: Translate,
): string {
  const nameOf = ({ name, shortName }: TimesheetProject) =>
    name || shortName || t('timeTracking.sheet.unnamed', 'Timesheet')
  const twins = sheets.filter(
    (other) => other.id !== sheet.id && !other.deleted && nameOf(other) === nameOf(sheet),
  )
  const hasSameRole = twins.some(({ role }) => (role || '') === (sheet.role || ''))
  return [nameOf(sheet), twins.length > 0 && sheet.role, hasSameRole && formatDate(sheet.startDate)]
    .filter(Boolean)
    .join(', ')
}
