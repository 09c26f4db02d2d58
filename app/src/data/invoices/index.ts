export { invoiceActionPermissions } from './actionPermissions'
export * from './closedLists'
export {
  asCancelled,
  buildCancellation,
  cashBack,
  duplicateInvoiceAsDraft,
  whyNotCancellable,
} from './copies'
export {
  buildCreditNote,
  type CreditableLine,
  type Credited,
  creditableLines,
  creditedNet,
  creditedOf,
  creditLines,
  exceedsInvoice,
  isTakenBack,
} from './creditNotes'
export {
  buildInvoiceZipEntries,
  vatBreakdown,
  writeInvoicesCsv,
  type ZipEntry,
} from './csv/exportInvoices'
export { type InvoiceCsvImport, invoiceColumns, parseInvoiceCsvImport } from './csv/importInvoices'
export { type CellFault, lineColumns } from './csv/importLines'
export { CsvParseError, parseCsvStrict, readCsvNumber } from './csv/parseCsvStrict'
export {
  type ImportedProduct,
  newProduct,
  type ProductImport,
  readProductsCsv,
  writeProductsCsv,
} from './csv/productsCsv'
export {
  buildAbschlagInvoice,
  closingUntaxedOrders,
  deductionLines,
  downPaymentName,
  downPaymentsIn,
  downPaymentsLeftIn,
  isClosingInvoice,
  leftOfDownPayment,
  openChainOf,
  withDeductionsMarked,
} from './downPayments'
export { computeDueDate, PAYMENT_TERMS } from './dueDate'
export { type DirectionSuggestion, detectEInvoiceDirection, normalizeCompanyName } from './eInvoiceDirection'
export { fillVariables, invoiceEmailVariables } from './emailVariables'
export { amountIn, euroRateOf, inEuros, isForeign, isRateDifference, lacksRate } from './euros'
export {
  isAbroad,
  normalizeIntraCommunityKind,
  normalizePayloadIntraCommunityKind,
  resolveIntraCommunityKind,
} from './intraCommunityKind'
export { filterInvoices, type InvoiceFilter, invoiceText, noFilter } from './invoiceFilter'
export { compareInvoices, type InvoiceSort, toggledSort } from './invoiceOrder'
export { buildInvoiceRecord, type WholeInvoice, withTotals } from './invoiceRecord'
export {
  customerOfEInvoice,
  invoiceOfEInvoice,
  linesOfEInvoice,
  treatmentOfEInvoice,
} from './issuedEInvoice'
export { buildInvoiceLetter } from './letter'
export {
  applyMarkPaid,
  applyMarkSent,
  CreditSettlementError,
  cashOf,
  finalizeInvoice,
  hasPdf,
  isPastDue,
  type ManualPayment,
  settleCreditNote,
  withHistory,
} from './lifecycle'
export {
  invoicesLinkedTo,
  type LinkedQuote,
  quotesLinkedTo,
  sortLinkedInvoices,
  sortLinkedQuotes,
} from './linkedDocuments'
export { importedNumberAhead, nextNumber, readNumber, writeNumber } from './nextNumber'
export { isUndone, openAmountOf, paidOutOf } from './openAmount'
export { daysLate, isLate, isSettledByCredit, openAmountsOf } from './openAmounts'
export { orderOf } from './orderOf'
export { owedBackOf } from './owedBack'
export { withOwnDiscounts, withQuotedDiscount } from './ownDiscounts'
export {
  applyPayment,
  fullPaymentOf,
  overpaidBy,
  partsBesideBank,
  shownHistory,
  withNotedDiscounts,
  withRestOnly,
} from './partPayment'
export { projectSharesOf } from './projectShares'
export { buildRecurringInvoiceDrafts } from './recurringDrafts'
export {
  addMonths,
  type Cadence,
  computeDueCycles,
  createScheduleFromInvoice,
  firstRepeat,
  isScheduleOver,
  nextCycleFrom,
  type RecurringInvoiceSchedule,
  startOfCycle,
} from './recurringSchedule'
export { type InvoiceRowAction, invoiceRowActions } from './rowActions'
export { dayOf, isSetOff } from './setOff'
export { asPaid, type ChargedRate } from './sources/chargedWork'
export {
  addressLearned,
  contactFromCustomer,
  customerSnapshotFromContact,
  customerSnapshotFromContract,
  customerSnapshotFromProject,
  customerSnapshotFromRental,
  customerSnapshotFromTimesheet,
  employerOf,
  type Home,
  termsOfContact,
} from './sources/customer'
export { filterExpensesForPicker } from './sources/expensePicker'
export { unpaidOf, withOwedWork } from './sources/owedWork'
export {
  daysOfCrew,
  followServiceEnd,
  joinServiceDays,
  movedServiceDays,
  serviceDaysOfProject,
  serviceDaysWith,
  serviceLinesOf,
} from './sources/serviceDays'
export {
  type BillingLine,
  currencyOfExpense,
  expenseToInvoiceLine,
  laborLineToInvoiceLine,
  lineItemsFromProviderPricing,
  type PaperWords,
  productToInvoiceLine,
  sourceLineToInvoiceLine,
  subrentalItemToInvoiceLine,
} from './sources/sourceLines'
export {
  buildCreateFromSourceRoute,
  parseSourceRef,
  type SourcedDocument,
  type SourceKind,
  type SourceRef,
  sourceKindsOf,
} from './sources/sourceRef'
export { openLinesOfDay, timesheetToBillingLines } from './sources/timesheetLines'
export { canTransition, isIssued, STATUS_TRANSITIONS } from './statuses'
export {
  isSoldAtHome,
  type TaxDoubt,
  taxDoubtsOf,
  treatmentOfUntaxed,
  untaxedAbroad,
  usualTreatment,
  withRates,
  withTax,
} from './taxArea'
export { turnoverOf } from './turnover'
export { unitInName } from './unitInName'
export { unitName } from './unitName'
export {
  type Doubt,
  doubtsAbout,
  freeLinesOf,
  hasMoved,
  lacksAddress,
  type Missing,
  movedTo,
  unusualRatesOf,
  whatIsMissing,
} from './whatIsMissing'
export { settledBy, settledIn, withRestAsPart } from './wholePayment'
