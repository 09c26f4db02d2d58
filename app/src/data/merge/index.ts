export {
  type ConflictKind,
  generateThreeWayMerge,
  type MergeConflict,
  type ThreeWayMerge,
} from './generateThreeWayMerge'
export { recoverArrayItemIds } from './recoverArrayItemIds'
