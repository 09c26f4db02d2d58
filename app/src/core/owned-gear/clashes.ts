import { findGearBookedTwice, takenGear } from '@/data/calendar'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { rentalsAhead } from '@/data/rental'
import { toIsoDay } from '@/shared/utils/dates'
import { getRecords } from '../records'

/** Own gear of a project that others want on the same days. */
interface GearClash {
  /** The names of projects and sub-rentals that want the same units. */
  others: string[]
  /** Days on which the gear is wanted twice, counted since 1970. */
  days: readonly number[]
}

export type GearClashes = ReadonlyMap<string, GearClash>

export const noClashes: GearClashes = new Map()

/** Which own gear of a project is booked twice, by the id of the item. */
export function readGearClashes(projectId: string): GearClashes {
  const all = getRecords(projects)
  const project = all.find(({ id }) => id === projectId)
  const wanted = new Set(project && takenGear(project).map(({ id }) => id))
  if (!wanted.size) return noClashes
  const today = toIsoDay()
  const rentals = rentalsAhead(getRecords(rentalTransactions), today)
  const names = new Map([
    ...all.map(({ id, name }) => [id, name] as const),
    ...rentals.map(({ id, renter_name, name = '' }) => [id, renter_name || name] as const),
  ])
  const clashes = new Map<string, GearClash>()
  const items = getRecords(ownedGear).filter(({ id }) => wanted.has(id))
  for (const { subjectId, projectIds, days } of findGearBookedTwice(all, items, rentals)) {
    if (!projectIds.includes(projectId)) continue
    const others = projectIds.flatMap((id) => (id === projectId ? [] : names.get(id) || []))
    const known = clashes.get(subjectId)
    clashes.set(subjectId, {
      others: [...new Set([...(known?.others ?? []), ...others])],
      days: [...(known?.days ?? []), ...days].sort((a, b) => a - b),
    })
  }
  return clashes
}
