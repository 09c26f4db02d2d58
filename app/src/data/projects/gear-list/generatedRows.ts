import type { Category, GearItem } from '@/types'

/**
 * The row as its user's own, out of reach of the next generation. Needed wherever a row is copied, or moved
 * between the permanent and the temporary gear.
 */
export function asOwnRow(item: GearItem): GearItem {
  if (item.source === undefined && item.generatedAs === undefined) return item
  const { source, generatedAs, ...own } = item
  return own as GearItem
}

/** Categories that go on without their packages, as in a template. */
export const withOwnRows = (categories: readonly Category[]): Category[] =>
  categories.map(({ packageCardId, packageCardLabel, ...category }) => ({
    ...category,
    items: category.items.map(asOwnRow),
  }))
