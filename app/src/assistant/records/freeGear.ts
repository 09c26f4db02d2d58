import { getRecords } from '@/core/records'
import { countTakenUnits } from '@/data/calendar'
import { countClaimedUnits, freeUnits, isOutOfService } from '@/data/owned-gear'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { rentalsAhead } from '@/data/rental'
import { toIsoDay } from '@/shared/utils/dates'

interface Wanted {
  from: string
  to: string
  /** The sub-rental for which somebody asks: what it has itself is free for it. */
  plannedFor?: string
}

/** Counts the units of own gear that nobody else has on any of these days. */
export function freeGearOn({ from, to, plannedFor }: Wanted): (item: OwnedGearItem) => number {
  const claimed = countClaimedUnits(getRecords(ownedGear))
  const rentals = rentalsAhead(getRecords(rentalTransactions), toIsoDay())
  const periods = [{ start: from, end: to }]
  const taken = countTakenUnits(getRecords(projects), rentals, {
    periods,
    ...(plannedFor && { plannedFor }),
  })
  return (item) =>
    isOutOfService(item) ? 0 : Math.max(0, freeUnits(item, claimed) - (taken.get(item.id) ?? 0))
}
