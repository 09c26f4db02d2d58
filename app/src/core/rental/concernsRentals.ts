import type { Project } from '@/types'

const followed = [
  'categories',
  'temporaryGear',
  'rental_start_date',
  'rental_end_date',
  'shootSchedule',
  'client',
  'productionContactId',
  'providerPickupAppointments',
] as const

/** Whether an edit of a project changes what its sub-rentals of own gear follow. */
export const concernsRentals = (before: Project, after: Project): boolean =>
  followed.some((field) => before[field] !== after[field])
