import { daysOf } from '@common/calendar/schedule'
import { dayNumber, toDay } from '@common/wallTime'
import { bookedDays, findSchedulePeriodForDate, listShootingDays, workDaysOf } from '@/data/projects'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import { isEqual } from '@/shared/utils/difference'
import type { Project } from '@/types'

type ServiceDays = Pick<Invoice, 'leistungsdatumStart' | 'leistungsdatumEnd'>

/** The days of people who come for some days only, and may work before and after the shoot. */
const ownDaysOf = (project: Project, crewIds: readonly string[]): string[] =>
  (project.temporaryCrew ?? [])
    .filter((member) => crewIds.includes(member.id) && bookedDays(member).length > 0)
    .flatMap((member) => workDaysOf(project, member, []).map(toDay))
    .sort()

/** From the first to the last day of those people. */
export function daysOfCrew(project: Project, crewIds: readonly string[]): ServiceDays {
  const days = ownDaysOf(project, crewIds)
  return { leistungsdatumStart: days[0] ?? null, leistungsdatumEnd: days.at(-1) ?? null }
}

/** When a project's gear and crew were there. */
export function serviceDaysOfProject(project: Project): Required<ServiceDays> {
  const shooting = listShootingDays(project)
  const first = project.rental_start_date || shooting[0]
  const last = project.rental_end_date || shooting.at(-1)
  return { leistungsdatumStart: first || last || null, leistungsdatumEnd: last || first || null }
}

/** A line as far as it says how long the service takes. */
interface DayLine {
  unit?: string
  quantity?: number
  /** Of rented gear, whose quantity also counts its units. */
  days?: number
}

const longestGuess = 366

/** When a service ends that begins on a day, as far as the lines say it: the one with the most days. */
function lastServiceDay(start: string, lines: readonly DayLine[]): string {
  const counts = lines.map(({ unit, quantity = 0, days = quantity }) =>
    unit === 'day' ? Math.ceil(days) : 0,
  )
  const most = Math.max(1, ...counts)
  const first = dayNumber(start)
  return first && most <= longestGuess ? toDay(first + most - 1) : start
}

/**
 * The lines of an invoice as far as they say how long the service takes. Those of rented gear count units, too: 20 cables for
 * 3 days are 60. None of them is out for longer than the smallest number says.
 */
export function serviceLinesOf({ lineItems = [] }: Pick<Invoice, 'lineItems'>): DayLine[] {
  const isRented = ({ unit, sourceRef, rentedItem }: InvoiceLineItem) =>
    unit === 'day' && (!!rentedItem || ['gear', 'subrental'].includes(sourceRef?.kind ?? ''))
  const days = Math.min(...lineItems.filter(isRented).map(({ quantity = 0 }) => quantity))
  return lineItems.map((line) => (isRented(line) ? { ...line, days } : line))
}

/**
 * Answers, for each change of an open invoice or quote, when its service ends. As long as nobody chooses that, it follows
 * from the lines. Days that were there already stay.
 */
export function followServiceEnd<Paper extends ServiceDays>(
  opened: Paper,
  linesOf: (paper: Paper) => readonly DayLine[],
) {
  let isEndOpen = !opened.leistungsdatumStart
  return (current: Paper, fields: Partial<Paper>): Pick<ServiceDays, 'leistungsdatumEnd'> => {
    const { leistungsdatumStart: before, leistungsdatumEnd: end } = current
    if ('leistungsdatumEnd' in fields) {
      isEndOpen = !fields.leistungsdatumEnd
      return {}
    }
    // Another device may have chosen it meanwhile.
    if (before && end !== lastServiceDay(before, linesOf(current))) isEndOpen = false
    const next = { ...current, ...fields }
    const { leistungsdatumStart: start } = next
    if (isEndOpen && start) return { leistungsdatumEnd: lastServiceDay(start, linesOf(next)) }
    // A single day ends where it begins.
    const isStale = !end || end === before || end < (start ?? '')
    return 'leistungsdatumStart' in fields && isStale ? { leistungsdatumEnd: start } : {}
  }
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

interface SoldWork {
  /** The paper is for the shoot alone. */
  ofShoot?: boolean
  /** Whom it sells for some days only. */
  crewIds?: readonly string[]
  lines?: readonly DayLine[]
}

/**
 * The days of a project that has moved since a paper named its own; null while these are still there. A paper may be for
 * preparations alone, but one `ofShoot` is for the shoot, which may have come to leave one of its days to them. Where its
 * lines say that each day was worked, each has to be there: a day that was called off is made up for later.
 */
export function movedServiceDays(
  { leistungsdatumStart: start, leistungsdatumEnd: end }: ServiceDays,
  project: Project | undefined,
  { ofShoot = false, crewIds = [], lines = [] }: SoldWork = {},
): ServiceDays | null {
  if (!project || !start) return null
  const shooting = listShootingDays(project)
  const own = ownDaysOf(project, crewIds)
  const isThere = (day: string) =>
    shooting.includes(day) ||
    own.includes(day) ||
    (!ofShoot && (day === project.rental_start_date || day === project.rental_end_date)) ||
    (!ofShoot && !!findSchedulePeriodForDate(project, day))
  const last = end || start
  const isWorkedThrough = lastServiceDay(start, lines) === last
  const days = isWorkedThrough ? daysOf({ start, end: last }).map(toDay) : [start, last]
  if (!shooting.length || days.every(isThere)) return null
  const now = joinServiceDays([serviceDaysOfProject(project), daysOfCrew(project, crewIds)])
  return now.leistungsdatumStart === start && now.leistungsdatumEnd === last ? null : now
}
