import { dayNumber, toDay } from '@common/wallTime'
import type { FiscalYear } from '@/data/records/fiscalYears'
import { stableId } from '@/shared/utils/stableId'

const addDays = (day: string, days: number): string => toDay(dayNumber(day) + days)

const yearLater = (day: string, years = 1) =>
  `${String(Number(day.slice(0, 4)) + years).padStart(4, '0')}${day.slice(4)}`

/** Two devices that open the same year have the same one. */
export const fiscalYearOf = (
  companyId: string,
  { start, end }: Pick<FiscalYear, 'start' | 'end'>,
): FiscalYear => ({ id: stableId(`fiscal year ${companyId} ${start}`), companyId, start, end })

/** The fiscal year in which a day lies. Where none is stored, it begins as the others do: else in January. */
export function fiscalYearAt(day: string, stored: readonly FiscalYear[], companyId: string): FiscalYear {
  const known = stored.find(({ start, end }) => day >= start && day <= end)
  if (known) return known
  const sorted = stored.toSorted((one, other) => (one.start < other.start ? -1 : 1))
  const before = sorted.findLast(({ end }) => end < day)
  const after = sorted.find(({ start }) => start > day)
  const begin = before ? addDays(before.end, 1).slice(4) : (after?.start.slice(4) ?? '-01-01')
  const thisYear = `${day.slice(0, 4)}${begin}`
  const start = thisYear > day ? yearLater(thisYear, -1) : thisYear
  const year = fiscalYearOf(companyId, { start, end: addDays(yearLater(start), -1) })
  // A first, short year takes nothing from the one after it.
  return after && year.end >= after.start ? { ...year, end: addDays(after.start, -1) } : year
}

/**
 * The years with which the books of a company have begun, where that is more than one: two devices that were offline may
 * have said different first days. What follows would begin with the balances of a year that never was.
 */
export function doubledBeginnings(years: readonly FiscalYear[]): readonly FiscalYear[] {
  const begun = years.filter(({ transition }) => transition)
  return begun.length > 1 ? begun.toSorted((one, other) => (one.start < other.start ? -1 : 1)) : []
}

export const yearBefore = (year: FiscalYear, stored: readonly FiscalYear[], companyId: string) =>
  fiscalYearAt(addDays(year.start, -1), stored, companyId)
export const yearAfter = (year: FiscalYear, stored: readonly FiscalYear[], companyId: string) =>
  fiscalYearAt(addDays(year.end, 1), stored, companyId)

/** "2025", or "2025/26" for one that begins in July. */
export const fiscalYearName = ({ start, end }: Pick<FiscalYear, 'start' | 'end'>): string =>
  start.slice(0, 4) === end.slice(0, 4) ? end.slice(0, 4) : `${start.slice(0, 4)}/${end.slice(2, 4)}`
