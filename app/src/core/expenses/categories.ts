import { useEffect, useMemo } from 'react'
import { actingUid } from '@/data/auth'
import {
  createExpenseCategory,
  dedupeCategoriesByCode,
  seedCategoriesForUser,
  validateExpenseCategoryUpdate,
} from '@/data/billing'
import { type ExpenseCategory, expenseCategories } from '@/data/records/expenseCategories'
import { expenses } from '@/data/records/expenses'
import { recurringExpenses } from '@/data/records/recurringExpenses'
import { reportError } from '@/shared/services/logger'
import { stableId } from '@/shared/utils/stableId'
import {
  addRecord,
  getLoaded,
  getRecords,
  inOneStep,
  loadRecords,
  removeRecord,
  updateRecord,
  useIsDownloaded,
  useRecords,
  whenDownloaded,
} from '../records'

const quietly = { isAutomatic: true }

/** Makes one of categories that have the same code, and their expenses follow. */
async function joinDoubles(): Promise<void> {
  const all = getRecords(expenseCategories)
  const kept = new Set(dedupeCategoriesByCode(all))
  if (kept.size === all.length) return
  await loadRecords(expenses)
  inOneStep(() => {
    for (const { id, code } of all.filter((category) => !kept.has(category))) {
      const categoryId = [...kept].find((category) => category.code === code)?.id
      for (const expense of getLoaded(expenses)) {
        if (expense.categoryId === id) updateRecord(expenses, expense.id, { categoryId }, quietly)
      }
      for (const schedule of getRecords(recurringExpenses)) {
        if (schedule.templateSeed?.categoryId === id) {
          updateRecord(
            recurringExpenses,
            schedule.id,
            { templateSeed: { ...schedule.templateSeed, categoryId } },
            quietly,
          )
        }
      }
      removeRecord(expenseCategories, id, quietly)
    }
  })
}

/** Id of a built-in category, made from its code, so that two devices make one. */
const seededId = (code: string | undefined) => stableId(`expense category ${code}`)

/** The id of the category with this code, also before that is stored. */
export const categoryIdOf = (code: string): string =>
  getRecords(expenseCategories).find((category) => category.code === code)?.id ?? seededId(code)

const builtIn = (): ExpenseCategory[] =>
  seedCategoriesForUser(actingUid()).map((seed) => ({ ...seed, id: seededId(seed.code) }))

const formFields = ['euerLine', 'ustvaKey', 'deductibilityPct'] as const

/** Adds what is missing of the built-in ones. What somebody has set, renamed or hidden stays. Answers how many came. */
export function restoreCategories(): number {
  const known = new Map(getRecords(expenseCategories).map((category) => [category.code, category]))
  let count = 0
  inOneStep(() => {
    for (const seed of builtIn()) {
      const category = known.get(seed.code)
      if (!category) {
        addRecord(expenseCategories, seed, quietly)
        count += 1
        continue
      }
      const missing = formFields.filter(
        (field) => category.isBuiltIn && category[field] === undefined && seed[field] !== undefined,
      )
      const added = Object.fromEntries(missing.map((field) => [field, seed[field]]))
      if (missing.length) updateRecord(expenseCategories, category.id, added, quietly)
    }
  })
  return count
}

export async function prepareCategories(): Promise<void> {
  await whenDownloaded()
  await joinDoubles()
  restoreCategories()
}

/**
 * All categories in their order. The first visit fills them. A new device without a network offers the built-in ones,
 * and writes none: those of the account may be renamed.
 */
export function useExpenseCategories(): readonly ExpenseCategory[] {
  const stored = useRecords(expenseCategories)
  const isDownloaded = useIsDownloaded()
  useEffect(() => {
    prepareCategories().catch((error: unknown) =>
      reportError({ message: 'Categories were not prepared', error, source: 'useExpenseCategories' }),
    )
  }, [])
  return useMemo(() => {
    const categories = stored.length || isDownloaded ? stored : builtIn()
    return categories.toSorted((one, other) => (one.order ?? 0) - (other.order ?? 0))
  }, [stored, isDownloaded])
}

/** A category as its user's own, for rules that compare owners: what they made before they signed in is theirs too. */
const asOwn = (category: ExpenseCategory): ExpenseCategory => ({ ...category, uid: actingUid() })
const ownContext = () => ({
  currentUid: actingUid(),
  existingCategories: getRecords(expenseCategories).map(asOwn),
})

/** Stores a category of the user's own. */
export const addCategory = (input: Parameters<typeof createExpenseCategory>[0]): ExpenseCategory =>
  addRecord(expenseCategories, createExpenseCategory(input, ownContext()))

/** Changes a category. Throws where the rules refuse that, such as a code that another one has. */
export function editCategory(id: string, updates: Partial<ExpenseCategory>): void {
  const existing = getRecords(expenseCategories).find((category) => category.id === id)
  if (!existing) return
  const verdict = validateExpenseCategoryUpdate({ existing: asOwn(existing), updates, context: ownContext() })
  if (!verdict.valid) throw new Error(verdict.reason)
  updateRecord(expenseCategories, id, updates)
}
