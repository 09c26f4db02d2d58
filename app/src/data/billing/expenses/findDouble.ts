import { normalizeCompanyName } from '@/data/invoices/eInvoiceDirection'
import type { Expense } from '@/data/records/expenses'

/** One key for a vendor in all spellings of the name. */
export const vendorKeyOf = ({ vendorContactId, vendor }: Expense): string =>
  vendorContactId ? `id:${vendorContactId}` : `name:${normalizeCompanyName(vendor)}`

/** Whether two names are those of one vendor, in any spelling. */
export function isSameVendor(one: string | undefined, other: string | undefined): boolean {
  const name = normalizeCompanyName(one)
  return name !== '' && name === normalizeCompanyName(other)
}

/** Whether somebody sells under this name: "Ida Holm Kamera" is Ida Holm. A first name alone could be anybody's. */
export function sellsAs(person: string | undefined, vendor: string | undefined): boolean {
  const name = normalizeCompanyName(person)
  return (
    isSameVendor(person, vendor) ||
    (name.includes(' ') && normalizeCompanyName(vendor).startsWith(`${name} `))
  )
}

const bare = (number: string | undefined) => (number ?? '').replace(/[\s./-]/g, '').toLowerCase()

/**
 * The expense that says the same: the same file, else the same number, else the same day and total. A bill that came as XML
 * and as PDF has its number in one of them for sure.
 */
export function findDouble(expense: Expense, list: readonly Expense[]): Expense | undefined {
  const { id, attachmentSha256, occurredAt, amountOriginal, recurringScheduleId, vendorContactId } = expense
  const number = bare(expense.receiptNumber)
  const name = normalizeCompanyName(expense.vendor)
  const saysTheSame = (other: Expense) =>
    number && other.receiptNumber
      ? number === bare(other.receiptNumber)
      : Boolean(amountOriginal) && amountOriginal === other.amountOriginal && occurredAt === other.occurredAt
  // Names take longest to compare, and this runs with each letter that somebody types.
  const hasSameVendor = (other: Expense) =>
    (Boolean(vendorContactId) && vendorContactId === other.vendorContactId) ||
    (name !== '' && name === normalizeCompanyName(other.vendor))
  return list.find((other) => {
    if (other.id === id || other.deleted) return false
    // All drafts of a schedule share its contract.
    if (recurringScheduleId && recurringScheduleId === other.recurringScheduleId) return false
    // One e-invoice file may hold several invoices. A number that was recognized in a picture may be misread.
    const isSure = Boolean(number && other.receiptNumber && expense.eInvoice && other.eInvoice)
    if (attachmentSha256 && attachmentSha256 === other.attachmentSha256) return !isSure || saysTheSame(other)
    return saysTheSame(other) && hasSameVendor(other)
  })
}
