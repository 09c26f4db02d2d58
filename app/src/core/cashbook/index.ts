export {
  addCashEntry,
  bookDifference,
  editCashEntry,
  entriesOf,
  lockEntries,
  reverseEntry,
  saveCashCount,
} from './entries'
export { checkCashBook, followDocuments } from './followDocuments'
export { addCashRegister, editCashRegister } from './registers'
