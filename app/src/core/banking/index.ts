// Bank accounts, their lines, and what these were for.

export { addBankAccount, type BankAccountFields, editBankAccount, findSameIban } from './accounts'
export { attachToLine, detachFromLine, readAttachment } from './attachments'
export {
  askForLines,
  bankRelay,
  checkConnections,
  endConnection,
  linesOf,
  noteConnection,
} from './connections'
export { countContactInvoiceBankLinks } from './countContactInvoiceBankLinks'
export {
  beforeOpening,
  bookBankFees,
  compareWithLedger,
  type ImportResult,
  importLines,
  loadBankRecords,
  matchLines,
  openDocuments,
  renewHashes,
  suggestAgain,
} from './importLines'
export { addLine, deleteLines, isFeeReceipt, type NewLine, setLineStatus } from './lines'
export {
  getStandingLinks,
  linkPayments,
  type NewLink,
  type SettledPair,
  settleCorrected,
  settleReceived,
  unlinkPayments,
} from './links'
export { openingFrom, takeOpening } from './openingBalance'
export {
  getBankingSettings,
  knownColumns,
  rememberColumns,
  saveBankingSettings,
  useBankingSettings,
} from './settings'
export { findAccountOfStatement, learnIban } from './statementAccount'
