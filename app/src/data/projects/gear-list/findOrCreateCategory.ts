import type { Category } from '@/types'

/** The dated card that a temporary package fills with its categories. */
export type PackageCard = Required<
  Pick<Category, 'packageCardId' | 'packageCardLabel' | 'dateMode' | 'startDate' | 'endDate'>
>

/**
 * The place of the category with this name (and card); a missing one is added at the end, with this id. For the whole shoot
 * and for the card of a camera that is `categoryIdFor`. Any other card gets an id of its own: two people who begin one of
 * the same name may each mean other days.
 */
export function findOrCreateCategory(
  categories: Category[],
  name: string,
  id: string,
  isTemporary = false,
  card?: PackageCard,
): { categories: Category[]; index: number } {
  const index = categories.findIndex(
    (category) => category.name === name && (!card || category.packageCardId === card.packageCardId),
  )
  if (index >= 0) return { categories, index }
  const created: Category = {
    id,
    name,
    notes: '',
    items: [],
    ...(isTemporary && {
      dateMode: 'range' as const,
      startDate: '',
      endDate: '',
      specificDates: [],
      ...card,
    }),
  }
  return { categories: [...categories, created], index: categories.length }
}
