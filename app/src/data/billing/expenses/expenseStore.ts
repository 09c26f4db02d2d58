import { mayHoldOwnVat, usualVatRateOf } from '@/data/companies'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense, ExpenseStatus } from '@/data/records/expenses'
import { generateId } from '@/shared/utils/generateId'
import { isNumber, nowIso } from '@/shared/utils/plain'
import { isForMeals, isForPurchases } from '../categories/purchases'
import { computeEurAmounts, isEuro, splitGrossByTaxRate } from './expenseAmounts'
import {
  type ExpenseContext,
  type Verdict,
  validateExpenseCreate,
  validateExpenseUpdate,
} from './expenseValidation'
import { isInputTaxRate } from './inputTax'

/** An expense that can't be kept; the message says what is wrong, in English. */
export class ExpenseValidationError extends Error {
  override name = 'ExpenseValidationError'
  readonly reason: string
  constructor(reason: string) {
    super(reason)
    this.reason = reason
  }
}

const expect = (verdict: Verdict) => {
  if (!verdict.valid) throw new ExpenseValidationError(verdict.reason)
}

/** The VAT with which an expense begins: a receipt in another currency has none that the tax office gives back. */
export const usualTaxRate = (
  { currencyOriginal }: Pick<Expense, 'currencyOriginal'>,
  category: Pick<ExpenseCategory, 'defaultTaxRate' | 'code'> | undefined,
  country?: string,
): number | undefined => {
  if (!mayHoldOwnVat(currencyOriginal, country)) return 0
  if (isForPurchases(category) || isForMeals(category)) return undefined
  const rate = category?.defaultTaxRate
  // Built-in categories have German rates. Which lower one holds elsewhere only the receipt says.
  if (!rate || isInputTaxRate(rate, '', country)) return rate
  return rate === usualVatRateOf() ? usualVatRateOf(country) : undefined
}

export type ExpenseSeed = Partial<Omit<Expense, 'id' | 'uid' | 'status' | 'createdAt' | 'updatedAt'>>

/** A new draft of the person who writes it down. */
export function buildExpense(seed: ExpenseSeed, { currentUid }: ExpenseContext): Expense {
  const now = nowIso()
  const expense: Expense = {
    kind: 'manual',
    currencyOriginal: 'EUR',
    ...(isEuro(seed) && { fxRate: 1 }),
    ...seed,
    ...computeEurAmounts(seed),
    id: generateId(),
    uid: currentUid,
    status: 'draft',
    createdAt: now,
    updatedAt: now,
  }
  expect(validateExpenseCreate(expense, { currentUid }))
  return expense
}

export const getExpense = (list: readonly Expense[], id: string): Expense | undefined =>
  list.find((expense) => expense.id === id)

export function addExpense(list: readonly Expense[], expense: Expense): Expense[] {
  if (getExpense(list, expense.id))
    throw new ExpenseValidationError(`expense with id ${expense.id} already exists`)
  return [...list, expense]
}

/** Answers the list with one expense changed, or throws why that can't be. */
function change(
  list: readonly Expense[],
  id: string,
  updates: Partial<Expense>,
  context: ExpenseContext,
  edit: (existing: Expense, now: string) => Expense,
): Expense[] {
  const stored = getExpense(list, id)
  if (!stored) throw new ExpenseValidationError(`expense ${id} not found`)
  // Other programs and old backups bring some that name no owner, or no kind.
  const existing = { ...stored, uid: stored.uid || context.currentUid, kind: stored.kind ?? 'manual' }
  expect(validateExpenseUpdate({ existing, updates, context }))
  const next = edit(existing, nowIso())
  return list.map((expense) => (expense === stored ? next : expense))
}

const noEuros = { amountEur: undefined, taxAmountEur: undefined }
/** Whoever empties the total empties what was reckoned from it. */
const nothingPaid = { ...noEuros, amountNetOriginal: undefined, taxAmountOriginal: undefined }

const amountFields = ['amountOriginal', 'fxRate', 'taxRate', 'taxAmountOriginal']

export const updateExpense = (
  list: readonly Expense[],
  id: string,
  updates: Partial<Expense>,
  context: ExpenseContext,
): Expense[] =>
  change(list, id, updates, context, (existing, updatedAt) => {
    const merged: Expense = { ...existing, ...updates, updatedAt }
    if (!amountFields.some((field) => field in updates)) return merged
    const splitsAnew =
      !('taxAmountOriginal' in updates) &&
      ('amountOriginal' in updates || 'taxRate' in updates) &&
      isNumber(existing.taxAmountOriginal)
    if ('amountOriginal' in updates && !isNumber(updates.amountOriginal)) return { ...merged, ...nothingPaid }
    // The VAT was that of another total, and nobody has chosen a rate for this one yet.
    const lacksRate = !merged.taxLines?.length && !isNumber(merged.taxRate)
    const split = !splitsAnew
      ? merged
      : lacksRate
        ? { ...merged, ...nothingPaid }
        : { ...merged, ...splitGrossByTaxRate(merged.amountOriginal, merged.taxRate) }
    return {
      ...split,
      ...('fxRate' in updates && !updates.fxRate && !isEuro(merged) && noEuros),
      ...computeEurAmounts(split),
    }
  })

/** A deleted expense stays in the list: the books keep what was once there. */
export const softDeleteExpense = (list: readonly Expense[], id: string, context: ExpenseContext): Expense[] =>
  change(list, id, { deleted: true }, context, (existing, at) => {
    const { status = 'draft', statusEvents = [] } = existing
    const event = { id: generateId(), status, at, byUid: context.currentUid, deleted: true as const }
    return { ...existing, deleted: true, updatedAt: at, statusEvents: [...statusEvents, event] }
  })

export const setExpenseStatus = (
  list: readonly Expense[],
  id: string,
  status: ExpenseStatus,
  context: ExpenseContext,
): Expense[] =>
  change(list, id, { status }, context, (existing, at) => ({
    ...existing,
    status,
    updatedAt: at,
    statusEvents: [
      ...(existing.statusEvents ?? []),
      { id: generateId(), status, at, byUid: context.currentUid },
    ],
  }))
