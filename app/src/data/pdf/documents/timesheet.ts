/*
 * Adds the timesheet to the known documents and leaves all the building to
 * `buildTimesheetDocDefinition`, without a step of its own.
 */
import type { PdfDocument } from '../pdfDocument'
import { buildTimesheetDocDefinition } from '../timesheet/buildTimesheetDocDefinition'
import type { TimesheetData } from '../timesheet/timesheetData'

declare module '../pdfDocument' {
  interface PdfDocuments {
    timesheet: TimesheetData
  }
}

const timesheet: PdfDocument<TimesheetData> = { build: buildTimesheetDocDefinition }
export default timesheet
