export { cueName, isCharacterCue } from './characterCue'
export { editDistance } from './editDistance'
export {
  type LaidOutLine,
  layOutScriptText,
  type RunStyle,
  styleScriptText,
  type TextPlace,
} from './layOutText'
export { findKept, type MergedStatus, type ReconciledScene } from './mergeReimportedScenes'
export type { ParsedScene, ParsedScript } from './parsedScript'
export {
  compareInSteps,
  keepMarkedLines,
  planRevision,
  type RevisedScene,
  revisedFields,
  type ScriptRevision,
} from './planRevision'
export { type ReadOptions, readScriptFile, readTypedScript, scriptFileTypes } from './readScriptFile'
export { placesInHeading, splitHeading } from './sceneHeading'
export { classifyScriptLine, reflowScriptLines } from './scriptLines'
export {
  plainLine,
  plainScriptLines,
  readScriptText,
  type ScriptRun,
  type ScriptTextLine,
  writeScriptText,
} from './scriptText'
