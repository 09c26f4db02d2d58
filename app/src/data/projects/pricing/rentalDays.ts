import { dayNumber } from '@common/wallTime'
import type { Project } from '@/types'

/** The days from one to the other, with both; 0 without two dates in their order. */
export const daysFromTo = (first: unknown, last: unknown): number =>
  Math.max(0, dayNumber(last) - dayNumber(first) + 1 || 0)

type Dated = Pick<Project, 'rental_start_date' | 'rental_end_date' | 'shootSchedule'>

/** The span from the first shooting day to the last; empty while nothing is planned. */
function spanOfShoot({ shootSchedule }: Dated): { start: string; end: string } {
  const periods = (shootSchedule?.shootingPeriods ?? []).filter(({ start }) => start)
  const days = periods.flatMap(({ start, end }) => [start, end || start]).sort()
  return { start: days[0] ?? '', end: days.at(-1) ?? '' }
}

/** When rented gear is paid for. As long as nobody has typed it, it follows the shoot. */
export function rentalPeriodOf(project: Dated): { start: string; end: string } {
  const { rental_start_date: start = '', rental_end_date: end = '' } = project
  return daysFromTo(start, end) ? { start, end } : spanOfShoot(project)
}

/** A period that says no more than the shoot moves with it: older versions wrote one into projects of quotes. */
export function withFollowingPeriod<T extends Dated>(before: Dated, after: T): T {
  const { rental_start_date: start, rental_end_date: end } = after
  if (!start || start !== before.rental_start_date || end !== before.rental_end_date) return after
  const old = spanOfShoot(before)
  const next = spanOfShoot(after)
  const isMoved = old.start !== next.start || old.end !== next.end
  return isMoved && start === old.start && end === old.end
    ? { ...after, rental_start_date: '', rental_end_date: '' }
    : after
}

/** How many days quotes and invoices charge for gear: the rental period, else all shooting periods, at least one. */
export function projectRentalDays({ rental_start_date, rental_end_date, shootSchedule }: Dated): number {
  const shooting = (shootSchedule?.shootingPeriods ?? []).map(({ start, end }) =>
    daysFromTo(start, end || start),
  )
  return daysFromTo(rental_start_date, rental_end_date) || shooting.reduce((sum, days) => sum + days, 0) || 1
}
