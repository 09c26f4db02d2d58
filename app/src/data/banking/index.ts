export { type BankSource, type BankStatus, bankSources } from './closedLists'
export { csvOfRows, datevLinkRow, datevTransactionRow } from './exports/datevRows'
export { buildReconciliationReport, renderReconciliationCsv } from './exports/reconciliation'
export { type Comparison, compareLines, type HashedLine, transactionSteps } from './import/compareLines'
export { findCsvHeaderRow, sniffDelimiter } from './import/csvHeader'
export { type DateOrder, readDay } from './import/dates'
export { findAccountOf, findAccountOfTable, type TableForm } from './import/findAccountOf'
export type { ColumnMapping } from './import/presets'
export {
  type CsvFault,
  type CsvTable,
  csvRowAmount,
  doubtfulDay,
  readCsvLines,
  readCsvTable,
  withDateOrder,
} from './import/readCsv'
export type { StatementLine } from './import/statementLine'
export { backfillDedupHashes, canonicalDedup } from './lines/dedupHash'
export { hashString53 } from './lines/hashString53'
export { isIbanShape, isValidIban, normalizeIban } from './lines/iban'
export {
  BankValidationError,
  createBankAccount,
  deleteBankTransaction,
  updateBankAccount,
} from './lines/store'
export { createListView } from './list/createListView'
export {
  applyBankFilterParams,
  type BankDateRange,
  type BankFilter,
  type BankSort,
  bankDateRangePreset,
  bankLineText,
  bankTransactionComparator,
  defaultBankFilter,
  filterBankTransactions,
  runningBalances,
  summarizeLines,
} from './list/filterLines'
export { searchBankTransactions } from './list/searchBankTransactions'
export { bankFeeToExpense, isBankFee } from './matching/bankFees'
export {
  expenseToMatchCandidate,
  type MatchCandidate,
  type OpenDocuments,
  openAmount,
  openCandidates,
  openFeesCandidate,
  type ScoredCandidate,
  shareOf,
} from './matching/candidates'
export { isForDamage } from './matching/compensation'
export { isSameAmount, isSameIban } from './matching/criteria'
export { discountIn, linkOfMatch, partOf } from './matching/linkOfMatch'
export {
  type BestMatch,
  createMatcher,
  type LinkProposal,
  type Proposals,
  proposeAutoLinks,
  readDocuments,
} from './matching/matcher'
export { createBankMatchRuleRecord, findMatchRule } from './matching/matchRules'
export { type RankedCandidates, rankCandidates, rankLinkCandidates } from './matching/rankCandidates'
export {
  autoLinkThreshold,
  defaultMatchWeights,
  type MatchWeights,
  scoreMatch,
  suggestionFloor,
} from './matching/scoreMatch'
export { withBankCosts, withBankPayments } from './matching/settledRecords'
export {
  isWhollyLinked,
  linksByDocument,
  linksByLine,
  paidByBank,
  restOf,
  shareOut,
  standingLinks,
  statusFromLinks,
  unitsFor,
} from './matching/settlement'
export { earlyPaymentOf, skontoOf } from './matching/skonto'
export { suggestTransactionsForExpense } from './matching/suggestLines'
export { withoutExcess } from './matching/withoutExcess'
