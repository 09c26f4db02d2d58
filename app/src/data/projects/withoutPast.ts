import type { Project } from '@/types'

/**
 * The copy of a project plans another job: what was spent, when gear was rented and handed over, and who came on which days stays
 * with the first one. Whoever came for single days is there on none until somebody chooses them.
 */
export function withoutPast({
  billingActuals: _spent,
  rental_start_date: _start,
  rental_end_date: _end,
  providerPickupAppointments: _appointments,
  crewSchedule: _days,
  temporaryCrew,
  ...plan
}: Partial<Project>): Partial<Project> {
  const undated = temporaryCrew?.map(({ startDate, endDate, ...member }) => ({
    ...member,
    dateMode: 'specific' as const,
    specificDates: [],
  }))
  return { ...plan, ...(undated && { temporaryCrew: undated }) }
}
