// Merges two versions of a whole project by the one that both came from.

export { conflictPathLabel } from './conflictPathLabel'
export {
  type ConflictKind,
  generateThreeWayMerge,
  type MergeConflict,
  type ThreeWayMerge,
} from './generateThreeWayMerge'
export { hirschbergLcs, mergeIdLists } from './mergeIdLists'
export { recoverArrayItemIds } from './recoverArrayItemIds'
