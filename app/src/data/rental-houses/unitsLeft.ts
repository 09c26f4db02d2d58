import type { CatalogueItem, CatalogueSet } from './catalogue'

type Entry = CatalogueItem | CatalogueSet

const partsOf = (entry: Entry): readonly { id: string; quantity: number }[] =>
  'subItems' in entry ? entry.subItems : [{ id: entry.id, quantity: 1 }]

/**
 * Says how many of an entry somebody can have beside all else that they have chosen: a set and single things may be the
 * same units. `countOf` says how many there are of an entry alone. Of what stands in sets only, nobody knows that.
 */
export function createUnitsLeft(
  items: readonly Entry[],
  chosen: ReadonlyMap<string, number>,
  countOf: (entry: Entry) => number,
): (entry: Entry) => number {
  const known = new Map(items.map((entry) => [entry.id, entry]))
  const taken = new Map<string, number>()
  for (const [id, count] of chosen) {
    const entry = known.get(id)
    for (const part of entry ? partsOf(entry) : [])
      taken.set(part.id, (taken.get(part.id) ?? 0) + part.quantity * count)
  }
  return (entry) => {
    const own = chosen.get(entry.id) ?? 0
    const left = partsOf(entry).flatMap(({ id, quantity }) => {
      const thing = known.get(id)
      const byOthers = (taken.get(id) ?? 0) - own * quantity
      return thing && byOthers ? Math.floor((countOf(thing) - byOthers) / quantity) : []
    })
    return Math.max(0, Math.min(countOf(entry), ...left))
  }
}
