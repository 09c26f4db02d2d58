export { type EInvoiceGap, missingForEInvoice } from './missingForEInvoice'
