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
  'occurredAt',
  'vendor',
  'receiptNumber',
  'attachmentUrl',
  'attachmentBlobKey',
  'attachmentMimeType',
  'attachmentBytes',
  'attachmentSha256',
  'travel',
] satisfies (keyof Expense)[]
