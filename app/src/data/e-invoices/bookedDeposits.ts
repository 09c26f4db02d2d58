import { roundMoney } from '@common/money'
import { isSameVendor } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import type { EInvoiceDocument } from './eInvoiceDocument'
import { bareId } from './findDuplicateExpense'
import { isSameAmount } from './validateEn16931'

type FinalInvoice = Pick<
  EInvoiceDocument,
  'seller' | 'currency' | 'prepaid' | 'grandTotal' | 'invoiceNumber' | 'earlierNumbers'
>

/** How much of what was paid in advance is in the books with a bill of its own: that is no cost a second time. */
export function bookedDeposits(document: FinalInvoice, expenses: readonly Expense[] = []): number {
  const { seller, currency, prepaid, grandTotal, invoiceNumber, earlierNumbers } = document
  if (!(prepaid > 0)) return 0
  const ofSeller = expenses.filter(
    ({ deleted, currencyOriginal = 'EUR', eInvoice, vendor, receiptNumber }) => {
      if (deleted || currencyOriginal !== currency || receiptNumber === invoiceNumber) return false
      const known = eInvoice?.sellerVatId
      return seller.vatId && known
        ? bareId(seller.vatId) === bareId(known)
        : isSameVendor(seller.name ?? '', vendor)
    },
  )
  const named = ofSeller.filter(({ receiptNumber = '' }) => earlierNumbers.includes(receiptNumber))
  // Whoever pays all of it in advance may buy the same each month.
  const alike = ofSeller.find(
    ({ amountOriginal = 0 }) => prepaid < grandTotal && isSameAmount(amountOriginal, prepaid),
  )
  const deposits = named.length || !alike ? named : [alike]
  const sum = deposits.reduce((total, { amountOriginal = 0 }) => total + Math.max(0, amountOriginal), 0)
  return Math.min(prepaid, roundMoney(sum))
}
