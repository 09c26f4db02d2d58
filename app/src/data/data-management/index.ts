// Rules for shooting days, their cards, and the copies of these.

export { camerasOfNewDay } from './camerasOfNewDay'
export { carryForward, type DaySeed, pickCarryForwardTemplateId } from './carryForward'
export {
  cameraCard,
  cardLabeledLike,
  cardLabelOf,
  freeLetter,
  freeLetters,
  mixerOf,
  newDayCamera,
  nextReelForCamera,
  nextSoundReel,
  repeatedLabels,
  seedCards,
  soundCard,
} from './dayCards'
export { cameraSettings, soundReportTexts } from './dayFields'
export { joinShootingDays } from './joinShootingDays'
export { offloadLimits } from './limits'
export { mapOffloadRow, offloadRowOf } from './mapOffloadRow'
export { mapSessionRow, sessionRowOf } from './mapSessionRow'
export {
  validateDataProject,
  validateDataProjectDrive,
  validateOffload,
  validateSessionDrives,
  validateSessionForm,
  validateTransferSession,
  validateVerificationIssue,
} from './offloadChecks'
export { OFFLOAD_STATUSES, type OffloadStatus } from './offloadStatuses'
export {
  isCameraLetter,
  validateShootingDay,
  validateShootingDayCameraPackage,
  validateShootingDayCard,
  validateShootingDayEpisode,
  validateSoundReport,
} from './shootingDayChecks'
