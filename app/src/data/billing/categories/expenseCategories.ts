/*
 * Makes and checks expense categories, picks the name to show and removes doubles. The seed path
 * builds rows straight from the table, while a person's own category is assembled first, then put
 * through the create check, and leaves only if that passes. The checks answer a `Verdict` and
 * never change what they are given; turning a refusal into an exception is left to the creating
 * function. Nothing is stored here: callers hand in the current list and get rows or a list back,
 * so that list must be up to date when codes and orders are worked out.
 */
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import { generateId } from '@/shared/utils/generateId'
import { isNumber, isRecord, nowIso } from '@/shared/utils/plain'
import type { Verdict } from '../expenses/expenseValidation'
import { SEED_CATEGORY_DEFINITIONS } from './seedCategories'

/**
 * The list may hold rows of several owners, which is why the code check compares `uid` as well.
 */
interface Context {
  currentUid: string
  existingCategories: readonly ExpenseCategory[]
}

const valid: Verdict = { valid: true }
const refused = (reason: string): Verdict => ({ valid: false, reason })
/**
 * Both ends count, so 0 and 100 pass.
 */
const isRate = (value: unknown) => isNumber(value) && value >= 0 && value <= 100

/** A category that can't be kept; the message says what is wrong, in English. */
export class CategoryValidationError extends Error {
  override name = 'CategoryValidationError'
}

/** What everybody begins with, in the order of the table. */
export function seedCategoriesForUser(uid: string): ExpenseCategory[] {
  // A plain `Error`, so a caller that catches just `CategoryValidationError` lets this one
  // through.
  if (!uid || typeof uid !== 'string') throw new Error('seedCategoriesForUser: uid is required')
  // One moment for all rows, and the same for both stamps: `rankOf` then sees a seeded row as
  // unchanged until `updatedAt` moves past `createdAt`.
  const now = nowIso()
  // The position in the table becomes `order`: 0, 1, 2 and so on. The fields after the spread win
  // over any of the same name in the seed.
  return SEED_CATEGORY_DEFINITIONS.map((seed, order) => ({
    ...seed,
    id: generateId(),
    uid,
    isBuiltIn: true,
    hidden: false,
    order,
    createdAt: now,
    updatedAt: now,
  }))
}

function validateShape(category: unknown): Verdict {
  if (!isRecord(category)) return refused('category must be an object')
  const { id, uid, nameDe, nameEn, defaultTaxRate, deductibilityPct } = category
  if (typeof id !== 'string' || !id) return refused('category id is required')
  if (typeof uid !== 'string' || !uid) return refused('category owner uid is required')
  // One name in either language is enough, but one of nothing but spaces counts as none.
  if (![nameDe, nameEn].some((name) => typeof name === 'string' && name.trim()))
    return refused('a category needs a name')
  if (!isRate(defaultTaxRate)) return refused('defaultTaxRate must be from 0 to 100')
  if (deductibilityPct !== undefined && !isRate(deductibilityPct))
    return refused('deductibilityPct must be from 0 to 100')
  return valid
}

/**
 * A code must be unique per owner. The row itself is left out by its id, so that keeping its own
 * code is no clash, and an empty code never clashes.
 */
function validateCode(code: unknown, { id, uid }: ExpenseCategory, { existingCategories }: Context): Verdict {
  const isTaken = existingCategories.some(
    (other) => !!code && other.code === code && other.id !== id && other.uid === uid,
  )
  return isTaken ? refused(`another category has the code ${code}`) : valid
}

export function validateExpenseCategoryCreate(category: ExpenseCategory, context: Context): Verdict {
  // Shape comes first, since the later rules compare `uid` and `code` and rely on the owner being
  // filled.
  const shape = validateShape(category)
  if (!shape.valid) return shape
  if (category.uid !== context.currentUid)
    return refused('category owner uid must match the current actor uid')
  if (category.isBuiltIn) {
    return refused(
      'user-created categories cannot have isBuiltIn=true — only the seed flow may mint built-ins',
    )
  }
  return validateCode(category.code, category, context)
}

export function validateExpenseCategoryUpdate({
  existing,
  updates,
  context,
}: {
  existing: ExpenseCategory
  updates: Partial<ExpenseCategory>
  context: Context
}): Verdict {
  const shape = validateShape(existing)
  if (!shape.valid) return refused(`existing row invalid: ${shape.reason}`)
  if (existing.uid !== context.currentUid)
    return refused('update not allowed — only the category owner can edit this row')
  // Sending the value that the row already has is fine; just a change is refused.
  if (updates.isBuiltIn !== undefined && updates.isBuiltIn !== existing.isBuiltIn)
    return refused('isBuiltIn cannot be flipped after creation')
  // The key decides, not its value: an update that doesn't mention `code` skips the search, and
  // one that empties it passes.
  return 'code' in updates ? validateCode(updates.code, existing, context) : valid
}

type NewCategory = Pick<ExpenseCategory, 'nameDe' | 'nameEn' | 'defaultTaxRate'> &
  Partial<Pick<ExpenseCategory, 'code' | 'euerLine' | 'ustvaKey' | 'deductibilityPct' | 'order'>>

/**
 * Leaves room between a person's own categories: with orders 0, 1 and 14 the next is 24, and with
 * an empty list it is 10.
 */
const stepBetween = 10

/** A category of the person's own. */
export function createExpenseCategory(input: NewCategory, context: Context): ExpenseCategory {
  const { nameDe, nameEn, defaultTaxRate, order } = input
  const now = nowIso()
  // Rows without a number are dropped here, because a single `undefined` would turn `Math.max`
  // into `NaN`.
  const orders = context.existingCategories.flatMap((category) =>
    isNumber(category.order) ? category.order : [],
  )
  // Optional texts that are empty leave no key behind. `deductibilityPct` is compared with
  // `undefined` instead, so that 0 is kept, and `??` likewise keeps a given order of 0.
  const category: ExpenseCategory = {
    id: generateId(),
    uid: context.currentUid,
    nameDe,
    nameEn,
    defaultTaxRate,
    isBuiltIn: false,
    hidden: false,
    order: order ?? Math.max(0, ...orders) + stepBetween,
    createdAt: now,
    updatedAt: now,
    ...(input.code && { code: input.code }),
    ...(input.euerLine && { euerLine: input.euerLine }),
    ...(input.ustvaKey && { ustvaKey: input.ustvaKey }),
    ...(input.deductibilityPct !== undefined && { deductibilityPct: input.deductibilityPct }),
  }
  const verdict = validateExpenseCategoryCreate(category, context)
  if (!verdict.valid) throw new CategoryValidationError(verdict.reason)
  return category
}

export function getCategoryName(category: ExpenseCategory | null | undefined, locale: string): string {
  const { nameDe = '', nameEn = '' } = category ?? {}
  // Any locale but 'de' tries English first. The other language stands in for a blank name, and a
  // missing category gives ''.
  const names = locale === 'de' ? [nameDe, nameEn] : [nameEn, nameDe]
  return names.find((name) => name.trim()) ?? ''
}

/** What somebody has changed counts first, then the older one: all devices choose alike. */
const rankOf = ({ createdAt = '', updatedAt = '', id }: ExpenseCategory) =>
  `${updatedAt > createdAt ? 0 : 1} ${createdAt} ${id}`
/**
 * Ranks compare as text, and the smaller wins: "0 2026-02-01 b" beats "1 2026-01-01 a", so a
 * changed row goes before an older unchanged one.
 */
const isPreferred = (one: ExpenseCategory, other: ExpenseCategory) => rankOf(one) < rankOf(other)

/** Each id and each code once; the list itself where there were no doubles. */
export function dedupeCategoriesByCode<T extends readonly ExpenseCategory[] | null | undefined>(list: T): T {
  if (!list || list.length < 2) return list
  const kept: ExpenseCategory[] = []
  const ids = new Set<string>()
  // Code to index in `kept`, so that a better double takes the place of the first and the order of
  // the list stays.
  const places = new Map<string, number>()
  for (const category of list) {
    const { id, code } = isRecord(category) ? category : ({} as Partial<ExpenseCategory>)
    // For a repeated id the first row stays, whatever its rank; rank decides just between rows
    // that share a code.
    if (id && ids.has(id)) continue
    const place = code ? places.get(code) : undefined
    if (place === undefined) {
      if (code) places.set(code, kept.length)
      kept.push(category)
    } else if (isPreferred(category, kept[place] as ExpenseCategory)) kept[place] = category
    else continue
    // Reached by rows that were kept, if only for a while: the id of one that is replaced later
    // stays in the set.
    if (id) ids.add(id)
  }
  return kept.length === list.length ? list : (kept as unknown as T)
}
