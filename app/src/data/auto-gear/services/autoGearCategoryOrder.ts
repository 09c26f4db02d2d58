/*
 * Keeps the user's order of gear categories, completed with the standard ones. Both reading and
 * writing go through normalizeCategoryOrder, and each change of the store is passed on to
 * applyCategoryOrder.
 */
import { applyCategoryOrder, defaultCategoryOrder } from '@/data/projects'
import { autoGearCategoryOrder } from '@/data/records/autoGear'
import { createUserSetting } from '@/data/storage'
import { trimmedText } from '@/shared/utils/shape'

/** Each name once; the standard categories that are missing follow where they usually stand. */
export function normalizeCategoryOrder(order: unknown): string[] {
  const names = [...new Set((Array.isArray(order) ? order : []).map(trimmedText).filter(Boolean))]
  // Without this, an order with no usable name would be filled up with the standard categories and
  // look like a stored choice.
  if (!names.length) return []
  for (const [place, name] of defaultCategoryOrder.entries()) {
    if (names.includes(name)) continue
    // Names put in by earlier rounds count too. With A, B, C as standard, "C, Mine" first becomes
    // "A, C, Mine", then "A, B, C, Mine".
    const before = defaultCategoryOrder.slice(0, place).findLast((other) => names.includes(other))
    names.splice(before === undefined ? 0 : names.indexOf(before) + 1, 0, name)
  }
  return names
}

/** The order in which gear lists show the categories that rules and packages make. */
export const categoryOrder = createUserSetting<readonly string[]>({
  kind: autoGearCategoryOrder,
  initial: defaultCategoryOrder,
  read: (stored) => {
    const order = normalizeCategoryOrder(stored)
    return order.length ? order : undefined
  },
  writeWarning: {
    message: 'Failed to persist category order to IDB',
    source: 'autoGearCategoryOrder.writeCategoryOrder',
  },
  loadWarning: {
    message: 'autoGearCategoryOrder.hydrate failed; continuing with current cache',
    source: 'autoGearCategoryOrder',
  },
})

categoryOrder.store.subscribe(({ value }) => applyCategoryOrder(value))

export const writeCategoryOrder = (order: readonly string[]) =>
  categoryOrder.write(normalizeCategoryOrder(order))
