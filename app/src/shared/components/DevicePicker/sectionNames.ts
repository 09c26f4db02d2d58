/*
 * Turns the slugs and filters of the device picker into translated text. The hook names sections
 * by category slug and hands the two fixed ones to `filterName`, which also names departments.
 * Both fall back to the label in the data, then to the bare slug.
 */
import { GEAR_CATEGORIES, GEAR_DEPARTMENTS } from '@/data/devices'
import { type Translate, useTranslation } from '@/i18n'
import type { PickerFilter } from './pickerRows'

/** Names the sections of the list: own gear, favourites and the categories. */
export function useSectionName() {
  const { t } = useTranslation()
  return (slug: string): string =>
    slug === 'owned' || slug === 'favorites'
      ? filterName(t, slug)
      : t(`gearCategories.${slug}`, GEAR_CATEGORIES.find((category) => category.slug === slug)?.label ?? slug)
}

export function filterName(t: Translate, filter: PickerFilter): string {
  if (filter === 'owned') return t('devicePicker.ownGear', 'Own gear')
  if (filter === 'favorites') return t('devicePicker.favorites', 'Favorites')
  return t(
    `gearCategories.departments.${filter}`,
    GEAR_DEPARTMENTS.find(({ id }) => id === filter)?.label ?? filter,
  )
}
