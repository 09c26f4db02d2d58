export { timesheetFileName } from './fileNames'
export { type ShareResult, shareTimesheetPdf } from './shareTimesheetPdf'
export { type TimesheetData, type TimesheetOptions, usualOptions } from './timesheetData'
export { buildTimesheetPdfBlob, type TimesheetPdf } from './timesheetPdfService'
