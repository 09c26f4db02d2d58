// Reads and edits records of any kind.

export {
  addFollower,
  inOneStep,
  type Step,
  subscribeToChanges,
  subscribeToRecords,
} from '../state/commitChanges'
export { type FormEdits, saveForm } from '../state/formEdits'
export { installAfterMerge, settleMerged } from './afterMerge'
export {
  addRecord,
  addRecords,
  type Edit,
  type EditOptions,
  type Exactly,
  patchRecords,
  removeRecord,
  takeBack,
  updateRecord,
  updateRecords,
  updateSingle,
} from './edit'
export { hasGivenWay } from './hasGivenWay'
export {
  canRedo,
  canUndo,
  forgetStep,
  getPastSteps,
  type HistoryEntry,
  openHistory,
  redo,
  takeBackStep,
  undo,
  useCanRedo,
  useCanUndo,
} from './history'
export { rememberLastStep, restoreLastStep } from './lastStep'
export { loadRecords, loadWholeState, rereadLongLists } from './loadRecords'
export { offerUndo } from './offerUndo'
export { createPartIndex } from './partIndex'
export { placeUpload } from './placeUpload'
export { freeId, getLoaded, getRecord, getRecords, getSingle, isLoaded } from './read'
export { receivedRecords } from './receivedRecords'
export {
  useFromLoaded,
  useHeldList,
  useIfLoaded,
  useLoaded,
  useMemory,
  useRecord,
  useRecords,
  useSingle,
} from './useRecords'
export {
  isAccountHere,
  isDownloaded,
  useIsDownloaded,
  useMayArrive,
  whenCaughtUp,
  whenDownloaded,
} from './whenDownloaded'
