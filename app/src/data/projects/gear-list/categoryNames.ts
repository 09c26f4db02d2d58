import { nameKey } from '@/shared/utils/shape'
import type { LookUpText } from '../projectNaming'
import { defaultCategoryOrder } from './categoryOrder'

/** All categories that the application makes, also those without a place in the order. */
const defaults = new Set([...defaultCategoryOrder, 'Carts', 'Lights', 'Lighting', 'Audio'])

/**
 * How a category is called on screen. Those that the application makes are stored in English, by which they are
 * found again; a name of the user's own stays as it is.
 */
export const categoryDisplayName = (t: LookUpText, name: string): string =>
  defaults.has(name) ? t(`gearCategoryNames.${name.toLowerCase().replace(/[^a-z]+/g, '_')}`, name) : name

/** The name under which a typed category is stored: whoever types "Objektive" means the lenses that the application makes. */
export function categoryNameToStore(t: LookUpText, typed: string): string {
  const key = nameKey(typed)
  return [...defaults].find((name) => nameKey(categoryDisplayName(t, name)) === key) ?? typed
}
