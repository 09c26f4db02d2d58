import { roundMoney } from '@common/money'
import type { ExpenseSeed } from '@/data/billing'
import { stableId } from '@/shared/utils/stableId'
import type { EInvoiceDocument, EInvoiceWarning } from './eInvoiceDocument'
import { isForSomebodyElse } from './isForSomebodyElse'

/** What a person still has to decide about a draft. */
export interface EInvoiceReview {
  warnings: EInvoiceWarning[]
  /** Whether the currency is another one: nobody but the person knows the rate that counts. */
  needsExchangeRate: boolean
  /** The customer owes the tax: a category for that is only proposed. */
  suggestsReverseCharge: boolean
  /** Whether the invoice names somebody else as its buyer. */
  isForSomebodyElse: boolean
}

interface Circumstances {
  sourceChannel?: string | undefined
  ownVatId?: string | undefined
  /** ISO 8601 */
  now: string
  /** What of its prepaid part is in the books already. */
  deposits?: number
}

/** Whether a bill is left to pay, and what was paid of it in advance. */
function settledBefore(
  { prepaid, grandTotal, currency, invoiceNumber, issueDate }: EInvoiceDocument,
  deposits: number,
) {
  const isVendorBill = prepaid <= 0 || prepaid < grandTotal
  const amount = roundMoney(prepaid - deposits)
  // Payments count in euros, and nobody knows the exchange rate yet.
  if (!isVendorBill || amount <= 0 || !issueDate || currency !== 'EUR') return { isVendorBill }
  const payment = { id: stableId(`${invoiceNumber} ${issueDate} prepaid`), amount, date: issueDate }
  return { isVendorBill, manualPayments: [payment] }
}

/** A draft of what an invoice costs. A credit note takes from the costs, so it is below 0. */
export function toExpense(
  document: EInvoiceDocument,
  { sourceChannel, ownVatId, now, deposits = 0 }: Circumstances,
): { expenseInput: ExpenseSeed; review: EInvoiceReview } {
  const { seller, currency, taxBreakdown, dueDate, documentType, lineItems, buyerVatId } = document
  // Some programs write the amounts of a credit note below 0, others don't.
  const isCreditNote = documentType === 'credit_note'
  const share = deposits ? 1 - deposits / document.grandTotal : 1
  const amount = (value: number) => roundMoney(isCreditNote ? 0 - Math.abs(value) : value * share)
  const rates = taxBreakdown.map(({ ratePercent, basis, amount: tax }, index) => ({
    id: `rate-${index + 1}`,
    ratePercent,
    netAmount: amount(basis),
    taxAmount: amount(tax),
  }))
  const isEuro = currency === 'EUR'
  const expenseInput: ExpenseSeed = {
    kind: 'receipt',
    isVendorBill: true,
    ...(!isCreditNote && settledBefore(document, deposits)),
    autoSource: 'einvoice',
    vendor: seller.name ?? '',
    ...(seller.address && { vendorAddress: seller.address }),
    receiptNumber: document.invoiceNumber ?? '',
    occurredAt: document.issueDate ?? now.slice(0, 10),
    ...(dueDate && { dueDate }),
    description: lineItems
      .slice(0, 3)
      .map(({ name }) => name)
      .join(', '),
    amountOriginal: amount(document.grandTotal),
    amountNetOriginal: amount(document.taxBasisTotal),
    taxAmountOriginal: amount(document.taxTotal),
    currencyOriginal: currency,
    ...(isEuro && { fxRate: 1 }),
    ...(rates.length === 1 && { taxRate: rates[0]?.ratePercent }),
    ...(rates.length > 1 && { taxLines: rates }),
    eInvoice: {
      documentType,
      format: document._format,
      ...(document._profile && { profile: document._profile }),
      ...(seller.vatId && { sellerVatId: seller.vatId }),
      ...(buyerVatId && { buyerVatId }),
      ...(dueDate && { dueDate }),
      ...(document.paymentIban && { paymentIban: document.paymentIban }),
      ...(document.paymentReference && { paymentReference: document.paymentReference }),
      ...(sourceChannel && { sourceChannel }),
      taxBreakdown,
      lineItems,
      reverseCharge: document.reverseCharge,
      ...(document.isSigned && { isSigned: true }),
    },
  }
  const review: EInvoiceReview = {
    warnings: document.validationWarnings,
    needsExchangeRate: !isEuro,
    suggestsReverseCharge: document.reverseCharge,
    isForSomebodyElse: isForSomebodyElse(buyerVatId, ownVatId),
  }
  return { expenseInput, review }
}
