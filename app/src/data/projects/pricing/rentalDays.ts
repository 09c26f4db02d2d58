import { dayNumber } from '@common/wallTime'
import type { Project } from '@/types'

/** Both days included; 0 without two dates in their order. */
export const daysFromTo = (first: unknown, last: unknown): number =>
  Math.max(0, dayNumber(last) - dayNumber(first) + 1 || 0)

/** How many days quotes and invoices charge for gear: the rental period, else all shooting periods, at least one. */
export function projectRentalDays({
  rental_start_date,
  rental_end_date,
  shootSchedule,
}: Pick<Project, 'rental_start_date' | 'rental_end_date' | 'shootSchedule'>): number {
  const shooting = (shootSchedule?.shootingPeriods ?? []).map(({ start, end }) =>
    daysFromTo(start, end || start),
  )
  return daysFromTo(rental_start_date, rental_end_date) || shooting.reduce((sum, days) => sum + days, 0) || 1
}
