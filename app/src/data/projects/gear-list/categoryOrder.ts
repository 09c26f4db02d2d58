import type { Category } from '@/types'

/** The order in which a gear list shows the categories that are made for it. */
export const defaultCategoryOrder: readonly string[] = [
  'Camera',
  'Lenses',
  'Mattebox + Filter',
  'FIZ',
  'Camera Support',
  'Camera Accessories',
  'Monitoring',
  'Monitoring Support',
  'Monitoring Batteries',
  'Media',
  'Camera Batteries',
  'Chargers',
  'Power',
  'Rigging',
  'Video Cables',
  'Consumables',
  'Vehicles',
]

let ownOrder = defaultCategoryOrder

/** Sets the user's order, which counts wherever categories are made from then on. */
export function applyCategoryOrder(order: readonly string[]): void {
  ownOrder = order
}

/**
 * Puts new categories at their places and leaves the others as the user arranged them. The categories of one
 * dated card stay together.
 */
export function insertByCategoryOrder(
  categories: readonly Category[],
  newCategories: readonly Category[],
  order: readonly string[] = ownOrder,
): Category[] {
  const list = Array.isArray(categories) ? [...categories] : []
  const placeOf = ({ name }: Category) => {
    if (typeof name !== 'string') return Number.POSITIVE_INFINITY
    const place = order.indexOf(name)
    return place < 0 ? order.length : place
  }
  for (const category of Array.isArray(newCategories) ? newCategories : []) {
    const place = placeOf(category)
    const isNeighbour = (other: Category) => other.packageCardId === category.packageCardId
    const next =
      typeof category.name === 'string'
        ? list.findIndex((other) => isNeighbour(other) && placeOf(other) > place)
        : -1
    const end = category.packageCardId ? list.findLastIndex(isNeighbour) + 1 : 0
    list.splice(next >= 0 ? next : end || list.length, 0, category)
  }
  return list
}
