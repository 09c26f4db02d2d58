export { fractionalKeyBetween, fractionalKeysAfter } from './fractionalIndex'
export {
  formatNumber,
  lastCounterOf,
  type NumberFormat,
  numbersAfterEdit,
  renumberShots,
  settleDoubledNumbers,
} from './numbering'
export {
  byPlace,
  keysAfter,
  keysInOrder,
  type NewKey,
  type Ordered,
  parentIdOf,
  repairKeys,
  withParentKey,
} from './order'
export { findRedundantSceneChangeBlocks, isSceneChange } from './sceneChanges'
export { sceneNumbers, splitSceneNumber } from './sceneNumbers'
export {
  type BreakdownCategory,
  type BreakdownElement,
  breakdownCategories,
  buildBreakdownIndex,
  isBrokenDown,
  isInEpisode,
  isMoodboardScene,
  moodboardSceneId,
  newMoodboardScene,
  PROJECT_MOODBOARD_HEADING,
  sceneFinder,
} from './scenes'
export {
  allLenses,
  findShotLens,
  gearOfShot,
  missingGear,
  type ShotCamera,
  type ShotLens,
  shotCameras,
  shotLenses,
} from './shotGear'
export { isBlankShot, isSceneShot, sceneShotOf } from './shots/sceneShot'
export { type Strip, stripOf } from './strips'
export { nextSubshot, pickInheritedShotFields } from './subshots'
