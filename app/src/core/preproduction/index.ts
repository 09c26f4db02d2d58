// Scenes, cast, episodes and scripts.

export {
  addCharacter,
  addEpisode,
  deleteCharacter,
  deleteEpisode,
  updateCharacter,
  updateEpisode,
} from './cast'
export { getEarlyCalls, getRequiredCastForDate, getScenesForDate, readDayPlan, useDayPlan } from './dayPlan'
export * from './floorPlans'
export {
  compareScript,
  compareScriptInSlices,
  findEpisodeOfScript,
  type ImportedScript,
  importScript,
  isWorkedOn,
  scenesOfEpisode,
} from './importScript'
export {
  addMoodboardItems,
  type NewMoodboardItem,
  openProjectMoodboard,
  partMoodboardItems,
  updateMoodboardItems,
} from './moodboard'
export * from './parts'
export { saveFrames, savePicture, savePictures } from './pictures'
export { changePlanLight, orderPlanLights } from './planLights'
export {
  addScenes,
  deleteScene,
  moveScene,
  repairSceneOrder,
  type SceneFields,
  updateScene,
} from './scenes'
export { shiftOfPerson } from './shiftOfPerson'
export { followLenses } from './shotLenses'
export {
  addShot,
  addShots,
  addSubshot,
  deleteShots,
  moveShots,
  renumberAllShots,
  repairShotOrder,
  type ShotFields,
  type ShotPatch,
  type ShotPlace,
  shotFormatOf,
  updateShot,
  updateShots,
} from './shots'
