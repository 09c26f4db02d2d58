export { appendBatchLog, type ImportBatch, isOfBatch } from './batches'
export {
  detectFileType,
  fieldsOf,
  isQuoteHeader,
  normalizeHeader,
  resolveMapping,
  type SevdeskFile,
  type SevdeskMapping,
} from './columns'
export { importSevdeskQuotes, readQuotes } from './importSevdeskQuotes'
export { matchPapers, type PaperMatch } from './matchPapers'
export { parseSevdeskCsv, type SevdeskTable } from './parseSevdeskCsv'
export { readContacts } from './readContacts'
export { categoriesIn, readExpenses } from './readExpenses'
export { readInvoices } from './readInvoices'
export type { ImportWarning, WarningReason } from './reading'
