import { countUnits } from '@/data/owned-gear'
import { comingItems, ownedUnitsOfRow, ownUnitsIn, sumUnits } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { Category, GearItem, Project } from '@/types'
import { linkedParts } from './linkedParts'

/**
 * All gear that may pass customs: what comes for single days stands behind the rest, as a row's place is its number on all
 * papers. Of own gear as much is listed as is there on one day, and no more than somebody has: what comes on Monday and
 * again on Friday is one thing, and stands where it comes first. Parts of own gear come last, without those of gear that stays
 * at home.
 */
export function carnetCategories(
  {
    categories,
    temporaryGear = [],
    logistics,
  }: Pick<Project, 'categories'> & Partial<Pick<Project, 'temporaryGear' | 'logistics'>>,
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
  const all = [...categories, ...later]
  const excluded = new Set(logistics?.excludedItemIds)
  const parts = all.flatMap(({ id: place, name, items }) => {
    const travelling = comingItems([{ items }])
      .filter(({ id }) => !excluded.has(id))
      .flatMap((item) =>
        ownedUnitsOfRow(item).map(([id, units]) => [id, Math.min(units, item.quantity)] as const),
      )
    const found = linkedParts(sumUnits(travelling), { listed, ownedGear, place })
    for (const [id, units] of found.flatMap(ownedUnitsOfRow)) listed.set(id, (listed.get(id) ?? 0) + units)
    return found.length ? [{ id: `parts ${place}`, name, items: found }] : []
  })
  return [...all, ...parts]
}
