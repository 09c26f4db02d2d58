export { buildKassenbuchCsv, type CashPeriod, cashEntryText, isInPeriod } from './cashBookCsv'
export { CashBookError, type CashBookFault } from './cashBookError'
export { type Closing, closingOf, findLate, isDayClosed } from './closing'
export {
  buildCashCount,
  cashCoins,
  cashDifferenceCorrectionEntry,
  cashNotes,
  countedTotalOf,
  type Denominations,
  openDifference,
} from './counts'
export { type CashEntryInput, createCashEntry, reverseCashEntry, updateCashEntry } from './entries'
export { type CashLedgerRow, cashBalance, cashLedger, findOverdraw, nextBelegNr } from './ledger'
export { lockCashEntry, lockOldEntries } from './locking'
export {
  type CashSource,
  type CashSources,
  documentDayOf,
  findCashSource,
  findDrifted,
  hasDrifted,
  movesCash,
  rebookReflection,
  reconcileCashReflections,
  reflectSources,
} from './reflections'
export { renumberDoubled } from './renumber'
export { followReversed } from './reversals'
export type { CashEntryChange } from './withTrail'
