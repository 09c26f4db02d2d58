export { addSupplierInvoice } from './addSupplierInvoice'
export { readSupplierInvoice } from './readSupplierInvoice'
export { takeInvoiceMails } from './takeInvoiceMails'
