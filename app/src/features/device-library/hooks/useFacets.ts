import { useMemo } from 'react'
import { categoryLabel, DEVICE_CATEGORIES, GEAR_CATEGORIES, gearCategoryOf } from '@/data/devices'
import { useTranslation } from '@/i18n'
import type { LibraryItem } from '@/types'
import { type CategoryCount, countCategories } from '../logic/filterDevices'

export interface Facet extends CategoryCount {
  label: string
  subcategories: (CategoryCount['subcategories'][number] & { label: string })[]
}

const places = new Map(GEAR_CATEGORIES.map(({ slug }, place) => [slug, place]))
// Categories stand like the groups of the list.
const ordered = DEVICE_CATEGORIES.toSorted(
  (a, b) =>
    Number(a === 'accessories') - Number(b === 'accessories') ||
    (places.get(gearCategoryOf({ id: a, name: '', category: a })) ?? 0) -
      (places.get(gearCategoryOf({ id: b, name: '', category: b })) ?? 0),
)

/** The categories that have devices, named in the user's language. */
export function useFacets(devices: readonly LibraryItem[]): Facet[] {
  const { t } = useTranslation()
  return useMemo(() => {
    const counts = countCategories(devices)
    return ordered.flatMap((category) => {
      const entry = counts.get(category)
      if (!entry) return []
      const subcategories = entry.subcategories
        .map((sub) => ({ ...sub, label: categoryLabel(t, sub.subcategory) }))
        .sort((a, b) => a.label.localeCompare(b.label))
      return [{ ...entry, label: categoryLabel(t, category), subcategories }]
    })
  }, [devices, t])
}
