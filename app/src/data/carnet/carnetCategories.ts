import { countUnits } from '@/data/owned-gear'
import { comingItems, ownedUnitsOfRow, ownUnitsIn } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { Category, GearItem, Project } from '@/types'

/**
 * All gear that may pass customs: what comes for single days stands behind the rest, as a row's place is its number on all
 * papers. Of own gear as much is listed as is there on one day, and no more than somebody has: what comes on Monday and
 * again on Friday is one thing, and stands where it comes first.
 */
export function carnetCategories(
  { categories, temporaryGear = [] }: Pick<Project, 'categories'> & Partial<Pick<Project, 'temporaryGear'>>,
  ownedGear: readonly OwnedGearItem[],
): Category[] {
  const most = new Map(ownUnitsIn({ categories, temporaryGear }))
  for (const item of ownedGear) {
    const units = most.get(item.id)
    if (units) most.set(item.id, Math.min(units, countUnits(item)))
  }
  const listed = new Map<string, number>()
  /** Notes the own gear of a row, and answers how many of its units are listed already. */
  const note = (item: GearItem): number => {
    let known = 0
    for (const [id, units] of comingItems([{ items: [item] }]).flatMap(ownedUnitsOfRow)) {
      const before = listed.get(id) ?? 0
      const again = Math.min(units, before, Math.max(0, before + units - (most.get(id) ?? 0)))
      listed.set(id, before + units - again)
      known += again
    }
    return known
  }
  for (const item of categories.flatMap(({ items }) => items)) note(item)
  const later = temporaryGear.map((category) => ({
    ...category,
    items: category.items.flatMap((item): GearItem[] => {
      const known = note(item)
      const quantity = item.quantity - known
      return known ? (quantity > 0 ? [{ ...item, quantity }] : []) : [item]
    }),
  }))
  return [...categories, ...later]
}
