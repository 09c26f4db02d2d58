export { BasiszinssatzMissingError, computeMahnungBreakdown, type MahnungBreakdown } from './breakdown'
export { asInvoice, takenOverAs } from './externalInvoice'
export { addDaysIso, computeVerzugszinsen, halfYearOf, newRateSince, splitInterestPeriods } from './interest'
export { knowsLateInterest, type LateInterest, lateInterestOf } from './lateInterest'
export {
  composeLetter,
  copyOf,
  demandsOf,
  interestNotes,
  isWritten,
  type LetterContents,
  notesOf,
  type WrittenLetter,
} from './letterContents'
export { type MahnungCopy, resolveMahnungCopy } from './letterCopy'
export { hasText, letterMail, type MahnungTemplate, templateOf } from './letterMail'
export {
  addLetter,
  demandedFees,
  hasLeft,
  lastLetterOf,
  letterIdOf,
  namesOldSum,
  stageOf,
  withdrawLastLetter,
} from './letters'
export { mayOweFees, openFeesOf } from './openFees'
export {
  type ExternalFields,
  type ExternalReading,
  readExternalInvoice,
} from './readExternalInvoice'
export { feeOf, pickNextStage, usualFeeOf } from './stages'
export { countDunningDue, type DunningRow, listOverdue } from './worklist'
