export { extractTextFromPdf } from './extractText'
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
export { type PdfRun, pdfRuns } from './pdfText'
export { getBlobFromGenerator } from './pdfUtils'
export { printPdfBlob } from './printPdfBlob'
