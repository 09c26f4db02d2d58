import type { Expense } from '@/data/records/expenses'

/** What stays as it was handed in, until the expense is a draft again. */
export const lockedExpenseFields: readonly string[] = [
  'amountOriginal',
  'currencyOriginal',
  'fxRate',
  'amountEur',
  'taxRate',
  'amountNetOriginal',
  'taxAmountOriginal',
  'taxAmountEur',
  'taxLines',
  'vendor',
  'receiptNumber',
  'attachmentUrl',
  'travel',
] satisfies (keyof Expense)[]
