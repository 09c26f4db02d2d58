/*
 * Checks how expense categories are seeded, merged, created, changed and named, with one user and
 * small lists made on the spot.
 */
import { expect, it } from 'vitest'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import {
  createExpenseCategory,
  dedupeCategoriesByCode,
  getCategoryName,
  seedCategoriesForUser,
  validateExpenseCategoryUpdate,
} from './expenseCategories'

const mine = { currentUid: 'me' }
const own = (fields: Partial<ExpenseCategory>): ExpenseCategory => ({
  id: 'own',
  uid: 'me',
  nameEn: 'Props',
  defaultTaxRate: 19,
  ...fields,
})

it('makes one of each code that two devices have seeded, and keeps what somebody has changed', () => {
  const one = seedCategoriesForUser('me')
  const other = seedCategoriesForUser('me')
  expect(dedupeCategoriesByCode([...one, ...other])).toHaveLength(34)
  // Without duplicates the very same array comes back, not an equal copy.
  expect(dedupeCategoriesByCode(one)).toBe(one)
  const renamed = { ...(other[3] as ExpenseCategory), nameEn: 'Finance', updatedAt: '2999-01-01' }
  const joined = dedupeCategoriesByCode([...one, renamed])
  // The later updatedAt wins, and the winner takes the place of the one it replaces.
  expect(joined[3]).toBe(renamed)
  expect(joined).toEqual(
    dedupeCategoriesByCode([renamed, ...one]).toSorted((a, b) => (a.order ?? 0) - (b.order ?? 0)),
  )
  // Both share an id, so they are one category even though their codes differ.
  expect(dedupeCategoriesByCode([own({ code: '1' }), own({ code: '2' })])).toHaveLength(1)
})

it('puts own categories last, and gives each code once', () => {
  const existingCategories = [own({ order: 0 }), own({ id: 'b', order: 30, code: '6822' })]
  const input = { nameDe: '', nameEn: 'Kites', defaultTaxRate: 19 }
  // Ten more than the highest order: 30 gives 40, and an empty list starts at 10.
  expect(createExpenseCategory(input, { ...mine, existingCategories }).order).toBe(40)
  expect(createExpenseCategory(input, { ...mine, existingCategories: [] }).order).toBe(10)
  expect(() => createExpenseCategory({ ...input, code: '6822' }, { ...mine, existingCategories })).toThrow(
    '6822',
  )
  const update = (id: string) =>
    validateExpenseCategoryUpdate({
      existing: own({ id }),
      updates: { code: '6822' },
      context: { ...mine, existingCategories },
    }).valid
  // A category may keep its own code, but not take one that another already has.
  expect([update('b'), update('own')]).toEqual([true, false])
})

it('falls back to the name in the other language', () => {
  // A name of nothing but spaces counts as missing.
  expect(getCategoryName(own({ nameDe: '  ' }), 'de')).toBe('Props')
  expect(getCategoryName(undefined, 'de')).toBe('')
})
