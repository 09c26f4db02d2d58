import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import type { Expense } from '@/data/records/expenses'
import { vendorKeyOf } from '../expenses/findDouble'

/** The payments by hand that no bank line shows as well: those are in `paidAmount`. */
export const paymentsBesideBank = ({ manualPayments = [] }: Pick<Expense, 'manualPayments'>) =>
  manualPayments.filter(({ isShownByBank }) => !isShownByBank)

/** What one kept for paying early, as somebody noted it. The bank doesn't know it, though it shows the payment. */
export const notedDiscounts = ({ manualPayments = [] }: Pick<Expense, 'manualPayments'>): number =>
  roundMoney(manualPayments.reduce((sum, { discount = 0 }) => sum + discount, 0))

/** What one has kept of a bill for paying early, whoever has noted that. */
export const keptOfBill = (bill: Expense): number =>
  roundMoney(notedDiscounts(bill) + (bill.paidDiscount ?? 0))

/** What is settled of a bill: by payments, and by what one kept for paying early. */
export const paidTotalOf = (bill: Expense): number =>
  roundMoney(
    paymentsBesideBank(bill).reduce((sum, { amount }) => sum + amount, bill.paidAmount ?? 0) +
      notedDiscounts(bill),
  )

/** What is still owed of a bill, in euros. */
export const outstandingOf = (bill: Expense): number =>
  Math.max(0, roundMoney((bill.amountEur ?? 0) - paidTotalOf(bill)))

/** Whether something of a bill is still to be paid, also where nobody knows yet how much that is in euros. */
export const isOwed = (bill: Expense): boolean => outstandingOf(bill) > 0 || bill.amountEur === undefined

const mostSkonto = 5

/**
 * What one keeps of a bill by paying early, where a payment shows it: its terms are noted nowhere, but suppliers grant whole
 * or half percents. 0 for any other part of the bill.
 */
export function skontoTaken(open: number, paid: number): number {
  const kept = roundMoney(open - paid)
  const percent = Math.round((kept / open) * 200) / 2
  const isGranted = kept > 0 && percent >= 1 && percent <= mostSkonto
  return isGranted && Math.abs(kept - (open * percent) / 100) <= 0.01 + 1e-9 ? kept : 0
}

/** Drafts too: they are owed, whoever has looked at them. */
export const isOpenBill = ({ isVendorBill, deleted, status }: Expense): boolean =>
  Boolean(isVendorBill) && !deleted && status !== 'paid' && status !== 'reimbursed'

export interface PayablesAging {
  current: number
  d1_30: number
  d31_60: number
  d60plus: number
  total: number
}

export const daysOverdue = ({ dueDate }: Expense, asOfDate: string): number =>
  dueDate && dueDate < asOfDate ? dayNumber(asOfDate) - dayNumber(dueDate.slice(0, 10)) : 0

/** How long what is owed has been due. */
export function payablesAging(bills: readonly Expense[], asOfDate: string): PayablesAging {
  const aging: PayablesAging = { current: 0, d1_30: 0, d31_60: 0, d60plus: 0, total: 0 }
  for (const bill of bills) {
    const open = outstandingOf(bill)
    if (!open) continue
    const days = daysOverdue(bill, asOfDate)
    const part = days === 0 ? 'current' : days <= 30 ? 'd1_30' : days <= 60 ? 'd31_60' : 'd60plus'
    aging[part] = roundMoney(aging[part] + open)
    aging.total = roundMoney(aging.total + open)
  }
  return aging
}

export interface VendorPayables {
  vendorKey: string
  vendorLabel: string
  outstanding: number
  count: number
}

/** Who is owed how much, the most first. */
export function payablesByVendor(
  bills: readonly Expense[],
  { contactNameById }: { contactNameById: ReadonlyMap<string, string> },
): VendorPayables[] {
  const vendors = new Map<string, VendorPayables>()
  for (const bill of bills) {
    if (!isOwed(bill)) continue
    const open = outstandingOf(bill)
    const vendorKey = vendorKeyOf(bill)
    const known = vendors.get(vendorKey)
    vendors.set(vendorKey, {
      vendorKey,
      vendorLabel:
        known?.vendorLabel ??
        (contactNameById.get(bill.vendorContactId ?? '') || bill.vendor?.trim() || 'Unknown'),
      outstanding: roundMoney((known?.outstanding ?? 0) + open),
      count: (known?.count ?? 0) + 1,
    })
  }
  return [...vendors.values()].sort((one, other) => other.outstanding - one.outstanding)
}
