// A copy of all that the server keeps about a person.

export { personalDataFileName, requestPersonalDataExport } from './personalDataExport'
