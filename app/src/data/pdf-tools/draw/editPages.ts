/*
 * Turns a typed page range into page numbers and hands them to an edit that editFile runs, with
 * the other settings passed on unchanged.
 */
import type { PDFDocument } from '@cantoo/pdf-lib'
import { parsePageRange } from '../parsePageRange'
import type { ReportProgress } from '../pdfTool'
import { editFile } from '../qpdf/editFile'
import { PdfToolFailure, type ProcessorOutput } from '../toolOutput'

interface PageEdit {
  name: string
  /** "1-3, 5"; empty means all pages. */
  range: string
  isFlat?: boolean
  keepsStickyNotes?: boolean
  isRemoving?: boolean
  /** `pages` count from 1. */
  edit: (document: PDFDocument, pages: readonly number[]) => unknown
}

/** Draws on some of a document's pages. */
export const editPages = (
  file: File,
  { range, edit, ...rest }: PageEdit,
  progress: ReportProgress,
): Promise<ProcessorOutput> =>
  editFile(
    file,
    {
      ...rest,
      edit: (document) => {
        // The range is read only here because its limit, the page count, needs the opened
        // document. A blank range on seven pages becomes "1-7".
        const count = document.getPageCount()
        const pages = parsePageRange(range.trim() || `1-${count}`, count)
        // Fails before the edit runs, so a range without a match does not return an unchanged file
        // as a success.
        if (!pages.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
        return edit(document, pages)
      },
    },
    progress,
  )
