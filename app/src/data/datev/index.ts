// Batches that a tax adviser’s program takes.

export { type AccountMap, accountMapOf } from './accountMap'
export {
  buildDatevBuchungsstapel,
  buildDatevJournalBatch,
  type DatevBatch,
  type DatevCompany,
  type DatevPeriod,
  datevHeaderLine,
  datevPeriodsOf,
} from './batch'
export { datevFile, datevStamp } from './datevFile'
export { cashDatevRow, expenseDatevRows, invoiceDatevRows } from './documentRows'
export { journalDatevRows } from './journalRows'
