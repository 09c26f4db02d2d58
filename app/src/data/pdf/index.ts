export { extractTextFromPdf } from './extractText'
export {
  exportPdf,
  generatePdfBlob,
  type PdfExportResult,
} from './pdfExportService'
export {
  assertPdfGeneratorFontsRegistered,
  configurePdfGenerator,
  FONT_FAMILIES,
  loadPdfGenerator,
  type PdfGenerator,
  REQUIRED_FONT_FILES,
  readRegisteredVfs,
} from './pdfGenerator'
export { pdfLoader } from './pdfLoader'
export { type PdfRun, pdfRuns, printableText } from './pdfText'
export { getBlobFromGenerator } from './pdfUtils'
export { printPdfBlob } from './printPdfBlob'
export { docProviderColor, pdfProviderKey, providerColor } from './providerCells'
export type { PdfExportOptions, PdfShot } from './snapshotTypes'
