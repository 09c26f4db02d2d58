import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Translate } from '@/i18n'
import { formatCurrency } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'

/**
 * What a timesheet is called among others. Somebody with two roles in a project has two of the same name; a production that
 * comes again each year brings the same role, too. A contract that doesn't pay the days noted so far has another rate.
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
  const ofRole = twins.filter(({ role }) => (role || '') === (sheet.role || ''))
  const hasSameDay = ofRole.some(({ startDate }) => (startDate || '') === (sheet.startDate || ''))
  const { amount = 0, currency = 'EUR' } = sheet.rate ?? {}
  return [
    nameOf(sheet),
    twins.length > 0 && sheet.role,
    ofRole.length > 0 && formatDate(sheet.startDate),
    hasSameDay && amount > 0 && formatCurrency(amount, currency),
  ]
    .filter(Boolean)
    .join(', ')
}
