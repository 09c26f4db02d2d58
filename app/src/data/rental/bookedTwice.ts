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

/** What is booked twice from the day `since` on, by the rental that has it. */
export function findBookedTwice(
  projects: readonly Project[],
  gear: readonly OwnedGearItem[],
  rentals: readonly RentalTransaction[],
  since: number,
): ReadonlyMap<string, readonly BookedTwice[]> {
  const booked = rentals.filter(({ status }) => isBooked(status))
  const names = new Map([
    ...projects.map(({ id, name }) => [id, name] as const),
    ...booked.map(({ id, renter_name, name = '' }) => [id, renter_name || name] as const),
  ])
  const found = new Map<string, BookedTwice[]>()
  for (const { name, days, projectIds } of findGearBookedTwice(projects, gear, booked, since)) {
    const ahead = days.filter((day) => day >= since)
    if (!ahead.length) continue
    for (const { id } of booked.filter((rental) => projectIds.includes(rental.id))) {
      const others = projectIds.flatMap((other) => (other === id ? [] : names.get(other) || []))
      found.set(id, [...(found.get(id) ?? []), { name, days: ahead, others }])
    }
  }
  return found
}
