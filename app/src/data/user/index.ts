// A copy of all that the server keeps about a person.

export { lockedRecordsText, personalDataFileName, requestPersonalDataExport } from './personalDataExport'
