export {
  addCashEntry,
  bookDifference,
  closePeriod,
  closingOfTill,
  editCashEntry,
  enterToday,
  entriesOf,
  lockEntries,
  reverseEntry,
  saveCashCount,
} from './entries'
export { checkCashBook, followDocuments } from './followDocuments'
export { attachToEntry, detachFromEntry, readEntryReceipt } from './receipts'
export { addCashRegister, editCashRegister } from './registers'
