export {
  findBilledBefore,
  findBilledTwice,
  findCopyFor,
  invoiceOn,
  type Paper,
  readBilled,
  restOfRental,
} from './billed'
export {
  loadBillingRecords,
  readGearOf,
  useBilled,
  useBillingRecords,
  useBillingSoon,
} from './billingRecords'
export { waitForNumbers } from './canAskForNumbers'
export { cancelInvoice, finishCancellations } from './cancelInvoice'
export {
  businessDay,
  businessYear,
  businessZone,
  closeInvoice,
  deleteDraft,
  loadForRemoval,
  removeDraft,
  reopenInvoice,
} from './closeInvoice'
export { collectOffers, contentsOf, readOffers } from './collectOffers'
export {
  addImported,
  deleteDrafts,
  deleteImported,
  forgetUntouched,
  isUntouched,
  relinkInvoices,
  tagInvoices,
} from './editInvoices'
export { leftOfPayment, withPriceOfPayment } from './fromPayment'
export { handInOnce } from './handInOnce'
export { type NumberPorts, numberQueuedInvoices, numberWaitingInvoices } from './invoiceNumbers'
export { collectInvoicePaper, readInvoicePdf, withLogo } from './invoicePaper'
export { finishInvoices, issueInvoice, issueWaiting } from './issueInvoice'
export { linesOfProject, withDerivedIds, withMoreLines } from './lineIds'
export { invoicesOfOrder, linesBeside, withoutAdded, withoutFixed } from './linesBeside'
export { addMailFile, readMailFile, removeMailFile } from './mailFiles'
export { addInvoice, billingOfSource, createDownPayment, createInvoice, duplicateInvoice } from './newInvoice'
export { numberPorts } from './numberPorts'
export { canTake, hasMoreToBill, type Offer, type OfferGroup, proposedOffers } from './offers'
export { overbilledOf } from './overbilled'
export { invoiceLetter, invoiceTexts } from './paperContents'
export {
  countEurosAnew,
  keepRestOnly,
  markInvoiceSent,
  noteInvoiceMailed,
  payInvoice,
  setExchangeRate,
  settleCredit,
  sweepOverdue,
} from './payments'
export { personAt } from './personAt'
export { addSchedule, deleteSchedule, updateSchedule, writeDueInvoices } from './recurringInvoices'
export { hasOpenLines, restOfOrder } from './restOfOrder'
export { billableExpense } from './restOfTrip'
export { fieldsOfSeller, mayChangeSeller } from './sellerOfDraft'
export {
  answerSourceChange,
  readSourceChanges,
  type SourceAnswer,
  type SourceChange,
} from './sourceChanges'
export {
  linesOfOrder,
  linkExpenses,
  timesheetLines,
} from './sources'
export { watchSeals } from './watchSeals'
export { withProjectName } from './withProjectName'
