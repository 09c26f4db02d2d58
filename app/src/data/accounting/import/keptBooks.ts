import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import { isImportedRecord } from './isImportedRecord'

interface Documents {
  invoices?: readonly Invoice[]
  expenses?: readonly Expense[]
}

const firstOf = (first: string, day: string | null | undefined) =>
  day && (!first || day < first) ? day : first

/**
 * Since when these books are kept here: the first document that was written here, or the day on which others arrived.
 * Years before that are closed in the other program.
 */
export function firstDayKept({ invoices = [], expenses = [] }: Documents): string {
  let first = ''
  for (const invoice of invoices)
    first = firstOf(first, isImportedRecord(invoice) ? invoice.createdAt?.slice(0, 10) : invoice.invoiceDate)
  // What was bought long ago is noted here because it still loses value, not because that year is kept here.
  for (const expense of expenses) {
    if (!expense.linkedAssetId && !expense.linkedOwnedGearId && !expense.linkedGearItemId)
      first = firstOf(first, isImportedRecord(expense) ? expense.createdAt?.slice(0, 10) : expense.occurredAt)
  }
  return first
}

/** The documents that journal and tax adviser get of a fiscal year: imported ones only if it is kept here. */
export function documentsInBooks<T extends Documents>(documents: T, year: { end: string }): T {
  const { invoices = [], expenses = [] } = documents
  const hasImported = invoices.some(isImportedRecord) || expenses.some(isImportedRecord)
  if (!hasImported || year.end >= firstDayKept(documents)) return documents
  const isOwn = (record: Invoice | Expense) => !isImportedRecord(record)
  return { ...documents, invoices: invoices.filter(isOwn), expenses: expenses.filter(isOwn) }
}
