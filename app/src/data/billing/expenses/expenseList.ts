/*
 * Searches and filters a list of expenses in memory and decides whether one still lacks its
 * receipt. The filter joins its criteria with "and", and leaves out deleted expenses unless told
 * otherwise. Its receipt criterion uses the same predicate that other code can import, so both
 * agree on what is missing.
 */
import type { Expense } from '@/data/records/expenses'
import { isRecord } from '@/shared/utils/plain'

export interface ExpenseFilter {
  status?: string
  kind?: string
  linkedProjectId?: string
  linkedInvoiceId?: string
  categoryId?: string
  isVendorBill?: boolean | string
  tag?: string
  /**
   * Its presence as a key switches the criterion on, whatever the value, even `undefined` or
   * `false`.
   */
  missingReceipt?: unknown
  fromDate?: string
  toDate?: string
  search?: string
  includeDeleted?: boolean
}

/** All by which an expense is found, in small letters. */
export function expenseText(expense: Expense): string {
  const { vendor, description, receiptNumber, ocrText, tags } = expense
  return [vendor, description, receiptNumber, ocrText, ...(tags ?? [])]
    .filter((part) => typeof part === 'string')
    .join(' ')
    .toLowerCase()
}

const same = ['status', 'kind', 'linkedProjectId', 'linkedInvoiceId', 'categoryId'] as const

/** The expenses that meet every criterion that is given. */
export function listExpenses(list: readonly Expense[], filter: ExpenseFilter = {}): Expense[] {
  const { isVendorBill, tag, fromDate, toDate, includeDeleted } = filter
  const search = filter.search?.toLowerCase()
  // `undefined` and '' lift this criterion; any other value, such as 'false', asks for those that
  // are no bills.
  const wantsBills = isVendorBill === true || isVendorBill === 'true'
  const given = same.filter((field) => filter[field])
  // Dates compare as text and both bounds are inclusive. An expense without a date fails as soon
  // as either bound is given.
  return list.filter(
    (expense) =>
      (includeDeleted || !expense.deleted) &&
      given.every((field) => expense[field] === filter[field]) &&
      (isVendorBill === undefined || isVendorBill === '' || Boolean(expense.isVendorBill) === wantsBills) &&
      (!tag || expense.tags?.includes(tag)) &&
      (!('missingReceipt' in filter) || isMissingReceipt(expense)) &&
      (!fromDate || (expense.occurredAt ?? '') >= fromDate) &&
      (!toDate || (!!expense.occurredAt && expense.occurredAt <= toDate)) &&
      (!search || expenseText(expense).includes(search)),
  )
}

/**
 * Any e-invoice object counts, even an empty one.
 */
export const hasReceiptEvidence = ({ attachmentUrl, attachmentBlobKey, eInvoice }: Expense): boolean =>
  Boolean(attachmentUrl) || Boolean(attachmentBlobKey) || isRecord(eInvoice)

/** Nobody hands out a receipt for what the books add by themselves. */
const withoutReceipt = ['afa', 'bankFee']

/**
 * Asked just at 'final': drafts and paid expenses are never reported.
 */
export const isMissingReceipt = (expense: Expense): boolean =>
  !expense.deleted &&
  expense.status === 'final' &&
  expense.kind !== 'travel' &&
  expense.importedFrom !== 'sevdesk' &&
  !withoutReceipt.includes(expense.autoSource ?? '') &&
  !hasReceiptEvidence(expense)
