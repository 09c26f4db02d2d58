export { cancelInvoice, finishCancellations } from './cancelInvoice'
export { closeInvoice, deleteDraft, reopenInvoice } from './closeInvoice'
export { type NumberPorts, numberQueuedInvoices, numberWaitingInvoices } from './invoiceNumbers'
export { watchSeals } from './watchSeals'
