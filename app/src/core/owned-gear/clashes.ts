import { dayNumber } from '@common/wallTime'
import { findGearBookedTwice, takenGear } from '@/data/calendar'
import { type GearShortage, shortageOf } from '@/data/owned-gear'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { rentalsAhead } from '@/data/rental'
import { toIsoDay } from '@/shared/utils/dates'
import { getRecord, getRecords } from '../records'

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

export type GearShortages = ReadonlyMap<string, GearShortage>

export const noShortages: GearShortages = new Map()

/** Which own gear can't come along from today on, by the id of the item. */
export function readGearShortages(projectId: string): GearShortages {
  const project = getRecord(projects, projectId)
  if (!project) return noShortages
  const today = dayNumber(toIsoDay())
  const planned = new Map<string, Map<number, number>>()
  for (const { id, units, days } of takenGear(project)) {
    const byDay = planned.get(id) ?? new Map<number, number>()
    for (const day of days) if (day >= today) byDay.set(day, (byDay.get(day) ?? 0) + units)
    planned.set(id, byDay)
  }
  const itemOf = (id: string) => getRecord(ownedGear, id)
  const shortages = new Map<string, GearShortage>()
  for (const [id, byDay] of planned) {
    const shortage = shortageOf(itemOf(id), Math.max(0, ...byDay.values()), itemOf)
    if (shortage) shortages.set(id, shortage)
  }
  return shortages
}
