// Merges two versions of a whole project by the one that both came from.

export {
  type ConflictKind,
  generateThreeWayMerge,
  type MergeConflict,
  type ThreeWayMerge,
} from './generateThreeWayMerge'
export { recoverArrayItemIds } from './recoverArrayItemIds'
