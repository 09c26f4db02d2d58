export { personalDataFileName, requestPersonalDataExport } from './personalDataExport'
