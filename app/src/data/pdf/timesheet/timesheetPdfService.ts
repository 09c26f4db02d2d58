/*
 * Has makeDocument produce the timesheet paper and pairs the resulting blob with a file name
 * derived from its entries, sheet, employee and locale. A failure in either step rejects the
 * returned promise.
 */
import { reportError } from '@/shared/services/logger'
import { type MakeOptions, makeDocument } from '../makeDocument'
import { timesheetFileName } from './fileNames'
import type { TimesheetData } from './timesheetData'

export interface TimesheetPdf {
  blob: Blob
  filename: string
}

interface BuildOptions extends MakeOptions {
  locale: string
  isMonth?: boolean
}

/** The finished paper with the name of its file. */
export async function buildTimesheetPdfBlob(
  data: TimesheetData,
  { locale, isMonth, ...options }: BuildOptions,
): Promise<TimesheetPdf> {
  try {
    const blob = await makeDocument('timesheet', locale, data, options)
    const { employeeName, entries, sheet } = data
    return { blob, filename: timesheetFileName(entries, sheet, { employeeName, locale, isMonth }) }
  } catch (error) {
    // An aborted signal means the caller gave the paper up, so it isn't logged as an error; the
    // error is still thrown, so the caller must expect it.
    if (!options.signal?.aborted) {
      reportError({
        message: 'Failed to build timesheet PDF blob',
        error,
        source: 'timesheetPdfService.buildTimesheetPdfBlob',
      })
    }
    throw error
  }
}
