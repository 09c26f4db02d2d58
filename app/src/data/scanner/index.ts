export { toJpegBytes } from './paper/canvasTools'
export { cutPaper, detectAndWarpPaper, type ScannerShot } from './paper/detectAndWarpPaper'
export { filterScan } from './paper/filterScan'
export { findPaperInFrame, findPaperInPhoto, startPaperFinder } from './paper/paperFinder'
export { clipPolygon, overlapOf, type Point, polygonArea, type Quad } from './paper/quad'
export type { ScanFilter } from './paper/scanFilter'
export { turnPicture, turnQuad } from './paper/turnPicture'
export { runOcr } from './reading/ocrPipeline'
export { ocrScannedReceipt, ocrUploadedReceipt, type ReadReceipt } from './reading/readReceipt'
export { runScannerPipeline } from './reading/scannerInputAdapter'
export { fetchReadingFiles } from './readingFiles'
export {
  extractReceiptFields,
  extractReceiptFieldsSmart,
  type ReceiptAi,
  type ReceiptReaderOptions,
} from './receipt/extractReceiptFields'
export { matchesOwnName, ownNamesFromProfile } from './receipt/ownNames'
export type { Found, ReceiptFieldExtraction, TaxLine } from './receipt/receiptFields'
export {
  getErrorAffordance,
  type Result,
  SCANNER_ERROR_KINDS,
  type ScannerError,
  type ScannerErrorKind,
  scannerError,
} from './scannerErrors'
