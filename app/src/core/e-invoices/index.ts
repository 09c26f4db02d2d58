// Makes expenses of suppliers’ invoices.

export { addSupplierInvoice } from './addSupplierInvoice'
export { readSupplierInvoice } from './readSupplierInvoice'
export { takeInvoiceMails } from './takeInvoiceMails'
