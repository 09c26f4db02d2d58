import type { Expense } from '@/data/records/expenses'

/** The latest expense of each vendor, by the name in small letters. */
export function knownVendors(expenses: readonly Expense[]): ReadonlyMap<string, Expense> {
  const latest = new Map<string, Expense>()
  for (const expense of expenses) {
    const key = expense.vendor?.trim().toLowerCase()
    if (!key || expense.deleted) continue
    const known = latest.get(key)
    if (!known || (known.occurredAt ?? '') <= (expense.occurredAt ?? '')) latest.set(key, expense)
  }
  return latest
}
