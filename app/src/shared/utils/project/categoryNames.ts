import { defaultCategoryOrder } from './categoryOrder'
import type { LookUpText } from './projectNaming'

const defaults = new Set(defaultCategoryOrder)

/**
 * How a category is called on screen. Those that the application makes are stored in English, by which they are
 * found again; a name of the user's own stays as it is.
 */
export const categoryDisplayName = (t: LookUpText, name: string): string =>
  defaults.has(name) ? t(`gearCategoryNames.${name.toLowerCase().replace(/[^a-z]+/g, '_')}`, name) : name
