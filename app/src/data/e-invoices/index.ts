export type { EInvoiceDocument, EInvoiceWarning } from './eInvoiceDocument'
export { type DunningFields, type DunningReading, parseEInvoice } from './parseEInvoice'
export { type ExpenseReading, parseEInvoiceToExpense } from './parseEInvoiceToExpense'
export { type EInvoiceFault, readEInvoice } from './readEInvoice'
