export { invoiceActionPermissions } from './actionPermissions'
export * from './closedLists'
export {
  asCancelled,
  buildCancellation,
  copyAsDraft,
  duplicateInvoiceAsDraft,
  whyNotCancellable,
} from './copies'
export {
  buildInvoiceZipEntries,
  vatBreakdown,
  writeInvoicesCsv,
  type ZipEntry,
} from './csv/exportInvoices'
export { type InvoiceCsvImport, invoiceColumns, parseInvoiceCsvImport } from './csv/importInvoices'
export { lineColumns } from './csv/importLines'
export { parseCsvStrict, readCsvNumber } from './csv/parseCsvStrict'
export { type ProductImport, readProductsCsv, writeProductsCsv } from './csv/productsCsv'
export { computeDueDate, PAYMENT_TERMS } from './dueDate'
export { type DirectionSuggestion, detectEInvoiceDirection, normalizeCompanyName } from './eInvoiceDirection'
export {
  normalizeIntraCommunityKind,
  normalizePayloadIntraCommunityKind,
  resolveIntraCommunityKind,
} from './intraCommunityKind'
export { filterInvoices, type InvoiceFilter, invoiceText, noFilter } from './invoiceFilter'
export { compareInvoices, type InvoiceSort, toggledSort } from './invoiceOrder'
export { buildInvoiceRecord, type WholeInvoice, withTotals } from './invoiceRecord'
export { customerOfEInvoice, invoiceOfEInvoice, linesOfEInvoice } from './issuedEInvoice'
export {
  applyMarkPaid,
  applyMarkSent,
  asFinalized,
  asSent,
  CreditSettlementError,
  finalizeInvoice,
  isPastDue,
  type ManualPayment,
  settleCreditNote,
  upsertInvoice,
  withHistory,
} from './lifecycle'
export { nextNumber, readNumber, writeNumber } from './nextNumber'
export { openAmountOf } from './openAmount'
export { daysLate, openAmountsOf } from './openAmounts'
export { buildRecurringInvoiceDrafts } from './recurringDrafts'
export {
  addMonths,
  type Cadence,
  computeDueCycles,
  createScheduleFromInvoice,
  isScheduleOver,
  nextCycleFrom,
  type RecurringInvoiceSchedule,
} from './recurringSchedule'
export { type InvoiceRowAction, invoiceRowActions } from './rowActions'
export { canTransition, isIssued, STATUS_TRANSITIONS } from './statuses'
export { unitName } from './unitName'
