import { readDocument } from '../layout/readDocument'
import type { ReportProgress } from '../pdfTool'
import { writeWorkbook } from './writeWorkbook'

/** The tables of a PDF as a workbook. */
export const pdfToWorkbook = async (file: File, progress: ReportProgress) =>
  writeWorkbook(await readDocument(file, progress))
