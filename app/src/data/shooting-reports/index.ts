// What camera and sound report at the end of a shooting day.

export { formatGigabytes, gigabyteParts } from './formatGigabytes'
export {
  draftToShootingDayPatch,
  isCardOf,
  type ShootingReportDraft,
  shootingDayToDraft,
  withLabel,
  withLetter,
} from './reportDraft'
export {
  type CrewField,
  crewFields,
  crewLabel,
  settingLabel,
  soundFields,
  soundLabel,
  timecodeLabel,
} from './reportWords'
export { buildSdrFilename, reportFileName, slugifyForFilename } from './sdrFilename'
export { type ReportCamera, type ReportCard, type SdrInput, sessionToSdrInput } from './sessionToSdrInput'
