export { countNotedLater } from './asClosed'
export { withPartCondition, withRowChecked, withSwappedUnit } from './checks'
export { closingStamp, reopened, withMovedChecks } from './closing'
export { buildReturnFollowUps, type ReturnFollowUp } from './followUps'
export { signedOut, withGearThatIsOut } from './gearOut'
export { findNote, lastClosedNote, type NoteKind, type NoteRef, partialNotesOf } from './noteRef'
export {
  buildNoteSheet,
  countNote,
  type NotePart,
  type NoteRow,
  type NoteSheet,
  type NoteUnit,
} from './noteSheet'
export {
  applyPartialNotePatch,
  type PartialNoteMarker,
  type PartialNotePatch,
  projectTransactionForNote,
  selectionSubset,
} from './partialNotes'
export { partyOf } from './party'
export {
  getDeliveredQuantities,
  getOutstandingQuantities,
  getReturnedQuantities,
  isFullyReturned,
  type LineQuantities,
} from './quantities'
export { countUnitsBack, type ReturnIssue, summarizeAllReturnConditions } from './returnConditions'
export { findScannedUnit } from './scannedUnit'
export { matchScanToNoteRow, type ScanMatch, selectSerials } from './scanning'
