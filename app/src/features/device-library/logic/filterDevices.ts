import { ACCESSORIES_CHILD_CATEGORIES } from '@/data/devices'
import type { LibraryItem } from '@/types'

/** What of the library is shown. */
export interface DeviceView {
  favoritesOnly: boolean
  /** Shows only devices that the user described. */
  ownOnly: boolean
  category: string
  subcategory: string
}

export const wholeLibrary: DeviceView = {
  favoritesOnly: false,
  ownOnly: false,
  category: '',
  subcategory: '',
}

/** The category under which the list of categories counts a device: parts of the accessories count there. */
export const topCategoryOf = ({ category = '' }: LibraryItem): string =>
  ACCESSORIES_CHILD_CATEGORIES.includes(category) ? 'accessories' : category

export const subcategoryOf = ({ category = '', subcategory = '' }: LibraryItem): string =>
  ACCESSORIES_CHILD_CATEGORIES.includes(category) ? category : subcategory

/** Favourites are shown whatever category was chosen before. */
export function filterDevices(
  devices: readonly LibraryItem[],
  { favoritesOnly, ownOnly, category, subcategory }: DeviceView,
  favoriteIds: ReadonlySet<string>,
): readonly LibraryItem[] {
  if (favoritesOnly) return devices.filter(({ id }) => favoriteIds.has(id))
  if (ownOnly) return devices.filter(({ isStock }) => !isStock)
  if (!category) return devices
  return devices.filter(
    (device) => topCategoryOf(device) === category && (!subcategory || subcategoryOf(device) === subcategory),
  )
}

export interface CategoryCount {
  category: string
  count: number
  subcategories: { subcategory: string; count: number }[]
}

/** Which categories there are, with the number of their devices. */
export function countCategories(devices: readonly LibraryItem[]): Map<string, CategoryCount> {
  const counts = new Map<string, CategoryCount & { byName: Map<string, number> }>()
  for (const device of devices) {
    const category = topCategoryOf(device)
    let entry = counts.get(category)
    if (!entry) {
      entry = { category, count: 0, subcategories: [], byName: new Map() }
      counts.set(category, entry)
    }
    entry.count += 1
    const subcategory = subcategoryOf(device)
    if (subcategory) entry.byName.set(subcategory, (entry.byName.get(subcategory) ?? 0) + 1)
  }
  return new Map(
    [...counts].map(([category, { byName, ...entry }]) => [
      category,
      { ...entry, subcategories: [...byName].map(([subcategory, count]) => ({ subcategory, count })) },
    ]),
  )
}
