export {
  cancelCopy,
  continueCopy,
  findCollisions,
  pauseCopy,
  rereadCopies,
  resumeCopy,
  surveyCard,
} from '@/data/offloads/services/cardCopies'
export {
  findPlace,
  keepDirectory,
  permitDirectory,
  replaceDirectory,
} from '@/data/offloads/services/directories'
export { desktopPlace, type Place } from '@/data/offloads/services/places'
export { type RunningVerification, verifyDirectory } from '@/data/offloads/services/verifyDirectory'
export { type CardToCopy, copyCard, useCopies } from './cardCopies'
export { copiedFolders } from './copiedFolders'
export { noteDamagedCopies } from './damagedCopies'
export {
  addDataProject,
  dataProjectBridge,
  dataProjectFor,
  findDataProjectOf,
  listDataProjects,
  updateDataProject,
  useDataProjectOf,
  useDataProjects,
} from './dataProjects'
export { cardOfCopy, type KnownCard, offloadsOfCard, sessionForDay } from './daySessions'
export { driveOfPath } from './driveOfPath'
export { daysForReels, withoutEmptyCards } from './filledCards'
export {
  BuiltInTemplateError,
  deleteFolderTemplate,
  exportFolderTemplate,
  findFolderTemplate,
  importFolderTemplate,
  saveFolderTemplate,
  useFolderTemplates,
} from './folderTemplates'
export { handOffCard } from './handOffCard'
export { joinTwinDays, twinsOf } from './joinTwinDays'
export { proposedLocation, startShootingDay } from './newDay'
export { buildReportCameraPackages, computeReportTotals, type ReportTotals } from './reportCameras'
export { reportPlaceOf, saveReportOnDrives } from './reportOnDrives'
export {
  collectShootingReport,
  sendShootingReport,
  sentReportOf,
  withdrawShootingReport,
} from './reportPaper'
export { findOtherCard, isOutdatedCopy, otherIssues, sameFilesAs } from './sameFiles'
export {
  addShootingDay,
  findShootingDay,
  getShootingDays,
  type NewShootingDay,
  shootDayNow,
  shootDayNumberOn,
  takeDayNow,
  updateShootingDay,
  useShootingDays,
} from './shootingDays'
export {
  deleteDataProject,
  deleteShootingDay,
  deleteTransferSessions,
  restoreDataProject,
  restoreShootingDay,
  restoreTransferSession,
  restoreWithReturnedDays,
} from './softDelete'
export {
  addOffload,
  addTransferSession,
  getOffloads,
  getOffloadsOf,
  getTransferSessions,
  hasBeenCopiedTo,
  type NewOffload,
  updateOffload,
  updateTransferSession,
  useOffloadsOf,
  useTransferSessions,
} from './transfers'
