import { ownedUnitsOfRow } from '@/data/projects'
import type { Category, GearItem, Project } from '@/types'

/**
 * All gear that may pass customs: what comes for single days stands behind the rest, as a row's place is its number on all
 * papers. An own unit that is on several cards is one thing, and stands where it comes first.
 */
export function carnetCategories({
  categories,
  temporaryGear = [],
}: Pick<Project, 'categories'> & Partial<Pick<Project, 'temporaryGear'>>): Category[] {
  const listed = new Map<string, number>()
  const note = (item: GearItem) => {
    for (const [id, units] of ownedUnitsOfRow(item)) listed.set(id, Math.max(listed.get(id) ?? 0, units))
  }
  for (const item of categories.flatMap(({ items }) => items)) note(item)
  const later = temporaryGear.map((category) => ({
    ...category,
    items: category.items.flatMap((item): GearItem[] => {
      const own = ownedUnitsOfRow(item)
      const known = own.reduce((sum, [id, units]) => sum + Math.min(units, listed.get(id) ?? 0), 0)
      note(item)
      const quantity = item.quantity - known
      return known ? (quantity > 0 ? [{ ...item, quantity }] : []) : [item]
    }),
  }))
  return [...categories, ...later]
}
