import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Translate } from '@/i18n'
import { formatCurrency } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'

/**
 * What a timesheet is called among others. Somebody with two roles in a project has two of the same name; a production that
 * comes again each year brings the same role, too. A contract that doesn't pay the days noted so far begins another one on
 * the same day, with another rate at most: then the later one has a number.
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
  const ofDay = ofRole.filter(({ startDate }) => (startDate || '') === (sheet.startDate || ''))
  const { amount = 0, currency = 'EUR' } = sheet.rate ?? {}
  const begunAt = ({ created_at = '', id }: TimesheetProject) => `${created_at} ${id}`
  const before = ofDay.filter(
    (other) => (other.rate?.amount ?? 0) === amount && begunAt(other) < begunAt(sheet),
  ).length
  const name = [
    nameOf(sheet),
    twins.length > 0 && sheet.role,
    ofRole.length > 0 && formatDate(sheet.startDate),
    ofDay.length > 0 && amount > 0 && formatCurrency(amount, currency),
  ]
    .filter(Boolean)
    .join(', ')
  return before ? `${name} (${before + 1})` : name
}
