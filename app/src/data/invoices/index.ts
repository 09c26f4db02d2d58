export { invoiceActionPermissions } from './actionPermissions'
export * from './closedLists'
export {
  asCancelled,
  buildCancellation,
  copyAsDraft,
  duplicateInvoiceAsDraft,
  whyNotCancellable,
} from './copies'
export { computeDueDate, PAYMENT_TERMS } from './dueDate'
export {
  normalizeIntraCommunityKind,
  normalizePayloadIntraCommunityKind,
  resolveIntraCommunityKind,
} from './intraCommunityKind'
export { buildInvoiceRecord, type WholeInvoice, withTotals } from './invoiceRecord'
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
export { openAmountOf } from './openAmount'
export { type InvoiceRowAction, invoiceRowActions } from './rowActions'
export { canTransition, isIssued, STATUS_TRANSITIONS } from './statuses'
export { unitName } from './unitName'
