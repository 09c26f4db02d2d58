import { dayNumber, toDay } from '@common/wallTime'
import { findSchedulePeriodForDate, listShootingDays } from '@/data/projects'
import type { Invoice } from '@/data/records/invoices'
import { isEqual } from '@/shared/utils/difference'
import type { Project } from '@/types'

/** When a project's gear and crew were there. */
export function serviceDaysOfProject(
  project: Project,
): Pick<Invoice, 'leistungsdatumStart' | 'leistungsdatumEnd'> {
  const shooting = listShootingDays(project)
  const first = project.rental_start_date || shooting[0]
  const last = project.rental_end_date || shooting.at(-1)
  return { leistungsdatumStart: first || last || null, leistungsdatumEnd: last || first || null }
}

type ServiceDays = Pick<Invoice, 'leistungsdatumStart' | 'leistungsdatumEnd'>

const longestGuess = 366

/** When a service ends that begins on a day, as far as the lines say it: the one with the most days. */
export function lastServiceDay(start: string, lines: Invoice['lineItems'] = []): string {
  const counts = lines.map(({ unit, quantity = 0 }) => (unit === 'day' ? Math.ceil(quantity) : 0))
  const days = Math.max(1, ...counts)
  const first = dayNumber(start)
  return first && days <= longestGuess ? toDay(first + days - 1) : start
}

/** From the first to the last day of all. */
export function joinServiceDays(all: readonly ServiceDays[]): Required<ServiceDays> {
  const starts = all.map((days) => days.leistungsdatumStart).filter(Boolean)
  const ends = all.map((days) => days.leistungsdatumEnd).filter(Boolean)
  return { leistungsdatumStart: starts.sort()[0] ?? null, leistungsdatumEnd: ends.sort().at(-1) ?? null }
}

/**
 * The days of an invoice that takes something over. A new one has all days of its project, of which somebody may bill but a
 * few.
 */
export function serviceDaysWith(
  invoice: Pick<Invoice, 'lineItems' | keyof ServiceDays>,
  taken: ServiceDays,
  project: Project | undefined,
): ServiceDays {
  const isUntouched =
    !invoice.lineItems?.length &&
    !!project &&
    isEqual(joinServiceDays([invoice]), joinServiceDays([serviceDaysOfProject(project)]))
  return joinServiceDays(isUntouched && taken.leistungsdatumStart ? [taken] : [invoice, taken])
}

/**
 * The days of a project that has moved since a paper named its own; null while these are still there. A paper may be for
 * preparations alone, but one `ofShoot` is for the shoot, which may have come to leave one of its days to them.
 */
export function movedServiceDays(
  { leistungsdatumStart: start, leistungsdatumEnd: end }: ServiceDays,
  project: Project | undefined,
  { ofShoot = false } = {},
): ServiceDays | null {
  if (!project || !start) return null
  const shooting = listShootingDays(project)
  const isThere = (day: string) =>
    shooting.includes(day) ||
    (!ofShoot && (day === project.rental_start_date || day === project.rental_end_date)) ||
    (!ofShoot && !!findSchedulePeriodForDate(project, day))
  return shooting.length && !(isThere(start) && isThere(end || start)) ? serviceDaysOfProject(project) : null
}
