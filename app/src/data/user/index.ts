export { countContactInvoiceBankLinks } from './countContactInvoiceBankLinks'
export { personalDataFileName, requestPersonalDataExport } from './personalDataExport'
