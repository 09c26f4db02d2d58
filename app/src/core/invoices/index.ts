export { cancelInvoice, finishCancellations } from './cancelInvoice'
export { closeInvoice, reopenInvoice } from './closeInvoice'
export { type NumberPorts, numberQueuedInvoices, numberWaitingInvoices } from './invoiceNumbers'
export { watchSeals } from './watchSeals'
