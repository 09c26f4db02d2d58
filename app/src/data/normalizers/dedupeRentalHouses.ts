import { mapReferences } from '@/data/mapReferences'
import { type Preferences, preferences as preferencesKind } from '@/data/records/preferences'
import type { RentalHouseMerge } from '@/data/records/rentalHouseMergeMap'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { byRank, findEqualHouses, makeHouseResolver, mergeHouses } from '@/data/rental-houses'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { leadToHouses } from './leadToHouses'

interface Naming {
  projects: readonly Project[]
  preferences?: Preferences
}

interface DedupeOptions {
  /** Whether houses that are merely much alike count, too. */
  includeFuzzy?: boolean
  reason: string
}

/**
 * Joins houses that are one, and leads everything that names one of them to the house that stays, also what was named
 * by a device that had not heard of an earlier merge. What stays as it was stays the same object.
 */
export function dedupeRentalHouses(
  houses: readonly UserRentalHouse[],
  merges: readonly RentalHouseMerge[],
  { projects, preferences }: Naming,
  { includeFuzzy = false, reason }: DedupeOptions,
) {
  const merged_at = nowIso()
  const survivors = new Map<string, UserRentalHouse>()
  const added: RentalHouseMerge[] = []
  for (const equal of findEqualHouses(houses, includeFuzzy)) {
    const [stays, ...others] = equal.toSorted(byRank)
    const merged = stays && mergeHouses([stays, ...others])
    if (!merged) continue
    survivors.set(merged.id, merged)
    for (const { id } of others)
      added.push({ id, from_house_id: id, to_house_id: merged.id, merged_at, reason })
  }
  const gone = new Set(added.map(({ id }) => id))
  const userRentalHouses = added.length
    ? houses.filter(({ id }) => !gone.has(id)).map((house) => survivors.get(house.id) ?? house)
    : houses
  const rentalHouseMergeMap = added.length ? [...merges.filter(({ id }) => !gone.has(id)), ...added] : merges
  const there = new Set(userRentalHouses.map(({ id }) => id))
  const resolve = makeHouseResolver(rentalHouseMergeMap, (id) => there.has(id))
  const successors = new Map(
    rentalHouseMergeMap
      .map(({ from_house_id: id }) => [id, resolve(id)] as const)
      .filter(([id, to]) => id !== to),
  )
  const follow = (id: string) => successors.get(id) ?? id
  return {
    userRentalHouses,
    rentalHouseMergeMap,
    projects: successors.size ? leadToHouses(projects, successors) : projects,
    preferences: preferences && mapReferences(preferences, preferencesKind, 'userRentalHouses', follow),
  }
}
