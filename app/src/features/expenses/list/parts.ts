/*
 * Divides expenses into the parts that a list can show, and counts, sorts, sums and groups them.
 * Filtering and counting share one table of conditions, so a count agrees with the length of its
 * part.
 */
import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { isMissingReceipt, isOpenBill, isOwed, payablesByVendor, vendorKeyOf } from '@/data/billing'
import type { AddressBook } from '@/data/contacts'
import type { Expense } from '@/data/records/expenses'

export const parts = ['all', 'drafts', 'bills', 'noReceipt'] as const
export type Part = (typeof parts)[number]

const isIn: Readonly<Record<Part, (expense: Expense) => boolean>> = {
  all: () => true,
  // An expense without a status counts as a draft.
  drafts: ({ status = 'draft' }) => status === 'draft',
  bills: (expense) => isOpenBill(expense) && isOwed(expense),
  noReceipt: isMissingReceipt,
}

/**
 * For 'all' the very same array comes back, so its identity is kept; the other parts are a new
 * array on each call.
 */
export const partOf = (expenses: readonly Expense[], part: Part): readonly Expense[] =>
  part === 'all' ? expenses : expenses.filter(isIn[part])

/**
 * The parts overlap: a draft that lacks its receipt counts in both, so the counts need not add up
 * to `all`.
 */
export function countParts(expenses: readonly Expense[]): Record<Part, number> {
  const counts = { all: expenses.length, drafts: 0, bills: 0, noReceipt: 0 }
  for (const expense of expenses) {
    for (const part of ['drafts', 'bills', 'noReceipt'] as const) {
      if (isIn[part](expense)) counts[part] += 1
    }
  }
  return counts
}

/**
 * Sorts by day and then by time of creation, on the array that `map` has made, so the input keeps
 * its order. Without a day the key begins with a space, which sorts below digits, so such expenses
 * come last.
 */
export const newestFirst = (expenses: readonly Expense[]): Expense[] =>
  expenses
    .map((expense) => ({ expense, key: `${expense.occurredAt ?? ''} ${expense.createdAt ?? ''}` }))
    .sort((one, other) => {
      if (one.key < other.key) return 1
      if (one.key > other.key) return -1
      return 0
    })
    .map(({ expense }) => expense)

export const sumOf = (expenses: readonly Expense[]): number =>
  roundMoney(expenses.reduce((sum, { amountEur = 0 }) => sum + amountEur, 0))

/** Groups expenses by month, in the order in which they come. */
export const byMonth = (expenses: readonly Expense[]) =>
  [...groupBy(expenses, ({ occurredAt }) => (occurredAt ?? '').slice(0, 7))].map(([month, entries]) => ({
    month,
    entries,
  }))

/** Who is owed how much, the most first, with their bills. Those to contacts that went into one are one vendor's. */
export function byVendor(expenses: readonly Expense[], { shown, find }: AddressBook) {
  // Pairs each expense with the bill to group by: a copy that carries the id of the contact found,
  // or the expense itself where none is found. Keys are compared on these bills, but the entries
  // give back the expenses as they came in.
  const bills = new Map(
    expenses.map((expense) => {
      const vendor = find(expense.vendorContactId)
      return [expense, vendor ? { ...expense, vendorContactId: vendor.id } : expense]
    }),
  )
  const contactNameById = new Map(shown.map(({ id, name = '' }) => [id, name]))
  return payablesByVendor([...bills.values()], { contactNameById }).map((vendor) => ({
    ...vendor,
    entries: [...bills].flatMap(([expense, bill]) =>
      vendorKeyOf(bill) === vendor.vendorKey && isOwed(bill) ? expense : [],
    ),
  }))
}
