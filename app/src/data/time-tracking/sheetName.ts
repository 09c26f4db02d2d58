import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Translate } from '@/i18n'

/** What a timesheet is called among others: somebody with two roles in a project has two of the same name. */
export function sheetNameAmong(
  sheets: readonly TimesheetProject[],
  sheet: TimesheetProject,
  t: Translate,
): string {
  const nameOf = ({ name, shortName }: TimesheetProject) =>
    name || shortName || t('timeTracking.sheet.unnamed', 'Timesheet')
  const hasTwin = sheets.some(
    (other) => other.id !== sheet.id && !other.deleted && nameOf(other) === nameOf(sheet),
  )
  return hasTwin && sheet.role ? `${nameOf(sheet)}, ${sheet.role}` : nameOf(sheet)
}
