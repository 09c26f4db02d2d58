export { extractTextFromPdf } from './extractText'
export {
  endPdfWorkers,
  exportDocument,
  type MakeOptions,
  makeDocument,
  type PdfExportResult,
  type PdfWorkers,
} from './makeDocument'
export type { DocumentKind, PdfDocuments } from './pdfDocument'
export { exportPdf, generatePdfBlob } from './pdfExportService'
export { type PdfRun, pdfRuns, printableText } from './pdfText'
export { printPdfBlob } from './printPdfBlob'
export { docProviderColor, pdfProviderKey, providerColor } from './providerCells'
export type { PdfExportOptions, PdfShot } from './snapshotTypes'
