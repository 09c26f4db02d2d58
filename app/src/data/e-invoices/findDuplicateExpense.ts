/*
 * Finds the booked expense with an invoice's number, then confirms the seller by VAT id or, where
 * either side lacks one, by the amount.
 */
import type { Expense } from '@/data/records/expenses'
import type { EInvoiceDocument } from './eInvoiceDocument'
import { isSameAmount } from './validateEn16931'

export const bareId = (id: string) => id.replace(/[\s.-]/g, '').toUpperCase()

/** The expense that an invoice is already booked as. Numbers repeat among sellers, so one alone says nothing. */
export function findDuplicateExpense(
  document: Pick<EInvoiceDocument, 'invoiceNumber' | 'seller' | 'grandTotal'>,
  expenses: readonly Expense[] = [],
): { isDuplicate: boolean; duplicateOf: string | null } {
  const { invoiceNumber, seller, grandTotal } = document
  const isSame = ({ receiptNumber, eInvoice, amountEur, amountOriginal, deleted }: Expense) => {
    if (deleted || receiptNumber !== invoiceNumber) return false
    const known = eInvoice?.sellerVatId
    // Signs are dropped, so a credit note of -119 also matches a booking of 119. An expense
    // without any amount counts as 0.
    return seller.vatId && known
      ? bareId(seller.vatId) === bareId(known)
      : isSameAmount(Math.abs(grandTotal), Math.abs(amountEur ?? amountOriginal ?? 0))
  }
  // Without a number nothing is searched, and the invoice counts as new.
  const found = invoiceNumber ? expenses.find(isSame) : undefined
  return { isDuplicate: !!found, duplicateOf: found?.id ?? null }
}
