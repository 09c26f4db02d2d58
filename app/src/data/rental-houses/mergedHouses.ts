import type { RentalHouseMerge } from '@/data/records/rentalHouseMergeMap'

/**
 * Leads from a house that went into another one to the one that is there today; all others stay themselves. Two devices
 * can have merged each into the other: such a circle ends at the lowest id, on all devices alike.
 */
export function makeHouseResolver(
  merges: readonly RentalHouseMerge[],
  isThere: (id: string) => boolean,
): (id: string) => string {
  const targets = new Map(merges.map(({ from_house_id, to_house_id }) => [from_house_id, to_house_id]))
  return (id) => {
    if (isThere(id)) return id
    const path: string[] = []
    for (let next = targets.get(id); next && !path.includes(next); next = targets.get(next)) path.push(next)
    const last = targets.get(path.at(-1) ?? '')
    const circle = last ? path.slice(path.indexOf(last)).filter(isThere).sort() : []
    return circle[0] ?? path.findLast(isThere) ?? id
  }
}
