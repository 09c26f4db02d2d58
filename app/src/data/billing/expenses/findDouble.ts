import { normalizeCompanyName } from '@/data/invoices/eInvoiceDirection'
import type { Expense } from '@/data/records/expenses'

/** One name for a vendor in all spellings. */
export const vendorKeyOf = ({ vendorContactId, vendor }: Expense): string =>
  vendorContactId ? `id:${vendorContactId}` : `name:${normalizeCompanyName(vendor)}`

function isSameVendor(one: Expense, other: Expense): boolean {
  if (one.vendorContactId && one.vendorContactId === other.vendorContactId) return true
  const name = normalizeCompanyName(one.vendor)
  return name !== '' && name === normalizeCompanyName(other.vendor)
}

const bare = (number: string | undefined) => (number ?? '').replace(/[\s./-]/g, '').toLowerCase()

/** The expense that says the same: the same file, else the same number, else the same day and total. */
export function findDouble(expense: Expense, list: readonly Expense[]): Expense | undefined {
  const { id, attachmentSha256, occurredAt, amountOriginal, recurringScheduleId } = expense
  const number = bare(expense.receiptNumber)
  return list.find((other) => {
    if (other.id === id || other.deleted) return false
    // All drafts of a schedule share its contract.
    if (recurringScheduleId && recurringScheduleId === other.recurringScheduleId) return false
    if (attachmentSha256 && attachmentSha256 === other.attachmentSha256) return true
    if (!isSameVendor(expense, other)) return false
    const otherNumber = bare(other.receiptNumber)
    if (number && otherNumber) return number === otherNumber
    return (
      !number &&
      !otherNumber &&
      !!amountOriginal &&
      occurredAt === other.occurredAt &&
      amountOriginal === other.amountOriginal
    )
  })
}
