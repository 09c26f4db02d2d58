import { findGearBookedTwice } from '@/data/calendar'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'
import { isBooked } from './lifecycle'

/** Gear that was promised to more people than it can go to. */
export interface BookedTwice {
  name: string
  /** The days on which it is wanted twice, since 1970. */
  days: readonly number[]
  /** Who else has it: names of projects and renters. */
  others: readonly string[]
}

/** What is booked twice from the day `since` on. Names are looked up only for the rental that somebody opens. */
export function findBookedTwice(
  projects: readonly Project[],
  gear: readonly OwnedGearItem[],
  rentals: readonly RentalTransaction[],
  since: number,
) {
  const booked = rentals.filter(({ status }) => isBooked(status))
  const bookings = findGearBookedTwice(projects, gear, booked, since)
  const concerned = new Set(bookings.flatMap(({ projectIds }) => projectIds))
  const names = new Map([
    ...projects.map(({ id, name }) => [id, name] as const),
    ...booked.map(({ id, renter_name, name = '' }) => [id, renter_name || name] as const),
  ])
  return {
    isTwice: (id: string): boolean => concerned.has(id),
    clashesOf: (id: string): readonly BookedTwice[] =>
      bookings
        .filter(({ projectIds }) => projectIds.includes(id))
        .map(({ name, days, projectIds }) => ({
          name,
          days,
          others: [...new Set(projectIds.flatMap((other) => (other === id ? [] : names.get(other) || [])))],
        })),
  }
}
