import { accountOf } from './accountOf'
import { accountDefaultsForNumber } from './positions'

interface Category {
  code?: unknown
  nameDe?: unknown
  nameEn?: unknown
}

/** Somebody may book a kind of expense on an account that no chart has: its category gives it a name. */
export const accountsOfCategories = (categories: readonly Category[]) =>
  categories.map((category) => {
    const number = accountOf(category)
    const name = String(category.nameDe || category.nameEn || number)
    return { ...accountDefaultsForNumber(number), number, name }
  })
