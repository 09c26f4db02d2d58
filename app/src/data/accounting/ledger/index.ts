export type { DoubledPayment } from './doubledPayments'
export { buildGlJournalCsv, buildSuSaCsv } from './exports/csv'
export { buildEBilanzReadyPackage } from './exports/eBilanz'
export { inBookOrder } from './journal/inBookOrder'
export { createJournalEntry, type JournalEntryInput } from './journal/journalEntry'
export { createAccountRecord, skr04Seed } from './journal/ledgerAccount'
export { otherSide, stornoEntry, whyNotReversible } from './journal/stornoEntry'
export { type BilanzInput, type BilanzModel, buildBilanzModel, journalWithin } from './model'
export { fitLegsToTotal } from './postings/legs'
export type { FailedPosting } from './postings/projectPostings'
export {
  assetPostingRule,
  expensePostingRule,
  invoicePostingRule,
  paymentPostingRule,
} from './postings/rules'
export { type AccountBalance, computeAccountBalances } from './statements/balances'
export {
  type Bilanz,
  type BilanzGroup,
  buildBilanz,
  buildGuV,
  buildSuSa,
  type GuV,
  glConsistency,
  type SuSa,
  statementPositions,
} from './statements/statements'
export { linesBookedBy, type UnbookedLine, unbookedLines } from './unbookedLines'
export {
  doubledBeginnings,
  fiscalYearAt,
  fiscalYearName,
  fiscalYearOf,
  yearAfter,
  yearBefore,
} from './years/fiscalYears'
export { type LockProblem, planLock, whyNotLockable } from './years/lockYear'
export { moneyHeldAt } from './years/moneyHeld'
export { deferralWith, isDeferred, resultLegsOf, shareAfter } from './years/nextYearShare'
export {
  deriveEroeffnungsbilanz,
  type OpeningInputs,
  openingBalancesAt,
  transitionGain,
} from './years/openingBalance'
export {
  correctedSums,
  type FoundOpening,
  isOpeningOutdated,
  type OpeningSums,
  openingInputsOf,
  openingSumsOf,
} from './years/openingSums'
export { longestSpread, type TransitionPart, transitionPartOf, transitionText } from './years/transition'
export { openReserveOf } from './years/ugReserve'
