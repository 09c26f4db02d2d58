import { generateDocument, generateHtml } from './generateDocument'
import type { PdfRequest } from './pdfDocument'
import { loadPdfGenerator } from './pdfGenerator'

/** What a page does itself when it gets no worker. */
export const pdfMaker = {
  makePdf: (request: PdfRequest): Promise<Blob> => generateDocument(loadPdfGenerator(), request),
  makeHtml: generateHtml,
}

export type PdfMaker = typeof pdfMaker
