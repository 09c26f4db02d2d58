import type { OwnedGearItem } from '@/data/records/ownedGear'
import { countUnits, isOwnedGearDeleted, isOwnedGearThere } from './ownedGear'

/** How many units of each item serve as parts of others. */
export type ClaimedUnits = ReadonlyMap<string, number>

const linksOf = ({ components = [] }: OwnedGearItem) =>
  components.flatMap(({ owned_gear_id: id, quantity }) => (id ? [{ id, quantity }] : []))

/**
 * Two devices can each make one item a part of the other. Of such a circle the link of the item with the highest id does
 * not count, on all devices alike: otherwise all of them would be parts, and stand on no list.
 */
function closesCircle(parent: string, part: string, parents: ReadonlyMap<string, OwnedGearItem>): boolean {
  const seen = new Set([parent])
  const waiting = [part]
  for (const id of waiting) {
    if (id === parent) return true
    const item = id < parent && !seen.has(id) ? parents.get(id) : undefined
    seen.add(id)
    if (item) waiting.push(...linksOf(item).map((link) => link.id))
  }
  return false
}

/** Counted once for the whole register. What was deleted claims nothing. */
export function countClaimedUnits(register: readonly OwnedGearItem[]): ClaimedUnits {
  const parents = new Map(
    register
      .filter((item) => !isOwnedGearDeleted(item) && linksOf(item).length > 0)
      .map((item) => [item.id, item]),
  )
  const claimed = new Map<string, number>()
  for (const parent of parents.values()) {
    for (const { id, quantity } of linksOf(parent)) {
      if (!closesCircle(parent.id, id, parents)) claimed.set(id, (claimed.get(id) ?? 0) + quantity)
    }
  }
  return claimed
}

/** How many units of own gear come along as parts of these ones, by the id of the part. */
export function partsOfUnits(
  units: ReadonlyMap<string, number>,
  register: readonly OwnedGearItem[],
): ReadonlyMap<string, number> {
  const parts = new Map<string, number>()
  for (const item of register) {
    const wholes = units.get(item.id)
    for (const { id, quantity } of wholes ? linksOf(item) : [])
      parts.set(id, (parts.get(id) ?? 0) + quantity * (wholes ?? 0))
  }
  return parts
}

/** The units that are no part of another item: only they can be had alone. */
export const freeUnits = (item: OwnedGearItem, claimed: ClaimedUnits): number =>
  Math.max(0, countUnits(item) - (claimed.get(item.id) ?? 0))

export interface LinkChoices {
  /** What can become a part of the item, with its free units. */
  choices: readonly { item: OwnedGearItem; free: number }[]
  /** The most units of a linked item that the part may stand for. */
  limitOf: (id: string) => number
  /** How many units of the item itself are parts of others; it then takes no linked parts. */
  ownClaimed: number
  ownFree: number
}

/** What the editor of an item may link: parts have no linked parts of their own. `parent` is the item as it is edited. */
export function findLinkChoices(parent: OwnedGearItem, register: readonly OwnedGearItem[]): LinkChoices {
  const others = register.filter(({ id }) => id !== parent.id)
  const claimed = countClaimedUnits(others)
  const linked = new Set(linksOf(parent).map(({ id }) => id))
  const items = new Map(others.map((item) => [item.id, item]))
  const ownClaimed = claimed.get(parent.id) ?? 0
  return {
    choices: ownClaimed
      ? []
      : others
          .filter((item) => isOwnedGearThere(item) && !linked.has(item.id) && !linksOf(item).length)
          .map((item) => ({ item, free: freeUnits(item, claimed) }))
          .filter(({ free }) => free > 0),
    limitOf: (id) => {
      const item = items.get(id)
      return item ? Math.max(1, freeUnits(item, claimed)) : Number.POSITIVE_INFINITY
    },
    ownClaimed,
    ownFree: freeUnits(parent, claimed),
  }
}
