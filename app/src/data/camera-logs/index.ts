// Takes of a camera as its assistant writes them down.

export {
  type CameraLogColumn,
  type ColumnId,
  cameraLogColumns,
  resolveCameraLogColumns,
  type ShownColumn,
} from './cameraLogColumns'
export {
  cameraKey,
  creationOfNext,
  defaultCameraLogRow,
  findDoubledTakes,
  groupCameraLogsByDate,
  groupCameraLogsByRoll,
  lackedBy,
  latestTake,
  shootDayAt,
  type TakesOfDay,
  takeAfter,
} from './cameraLogLogic'
export { type CameraLogSuggestions, collectCameraLogSuggestions } from './cameraLogSuggestions'
export { findCameraReportCredits, type ReportCredit } from './cameraReportCredits'
export {
  type CameraLogFilter,
  cameraLogFilterWords,
  filterCameraLogs,
  keepInView,
  noCameraLogFilter,
} from './filterCameraLogs'
