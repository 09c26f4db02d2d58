// A copy of all that the server keeps about a person.

export { requestPersonalDataExport } from './personalDataExport'
export { lockedRecordsText, missingFilesText } from './personalDataTexts'
