export { readSupplierInvoice } from './readSupplierInvoice'
export { takeInvoiceMails } from './takeInvoiceMails'
