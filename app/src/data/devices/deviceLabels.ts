import type { Translate } from '@/i18n'
import type { DeviceAttribute } from '@/types'
import { formatDisplayName } from './attributeNames'
import { ACCESSORIES_CHILD_CATEGORIES, DEVICE_CATEGORIES, formatCategoryName } from './deviceCategories'
import type { DeviceTemplate } from './deviceTemplateService'

/** A category or subcategory in the user's language. */
export const categoryLabel = (t: Translate, category: string): string =>
  t(`deviceCategories.${category}`, formatCategoryName(category))

/** Tables say of each device "Kamera" or "battery": one of those that the label names. */
function isLabelOrOne(label: string, name: string): boolean {
  const one = label.replace(/ies$/, 'y')
  return label === name || (name.length > 3 && one.startsWith(name) && one.length - name.length <= 2)
}

/** The category that somebody wrote: "Monitore", "Monitor" and "Monitors" are `monitors`. Others stay as they are. */
export function readCategory(t: Translate, text: string): { category: string; subcategory?: string } {
  const name = text.trim().toLowerCase()
  const isMeant = (key: string) =>
    [key, formatCategoryName(key), categoryLabel(t, key)].some((label) =>
      isLabelOrOne(label.toLowerCase(), name),
    )
  const category = DEVICE_CATEGORIES.find(isMeant)
  if (category) return { category }
  const subcategory = ACCESSORIES_CHILD_CATEGORIES.find(isMeant)
  return subcategory ? { category: 'accessories', subcategory } : { category: text }
}

/** An attribute in the user's language; one that the user named keeps that name. */
export const attributeLabel = (t: Translate, { name, displayName }: Partial<DeviceAttribute>): string =>
  t(`deviceAttributes.${name}`, displayName || formatDisplayName(name ?? ''))

export const templateLabel = (t: Translate, { id, name }: DeviceTemplate): string =>
  t(`deviceTemplates.${id}`, name)
