export { findPdfTool, pdfTools } from './catalogue'
export type { ConversionLosses, LostThing } from './convert/losses'
export type { PdfBookmark } from './draw/bookmarks'
export type { NewField } from './draw/createFields'
export {
  ascent,
  type Box,
  lineHeight,
  type Mark,
  markerOpacity,
  type PictureMark,
  type Placed,
  pathOf,
  type ShapeMark,
  type TextMark,
} from './draw/marks'
export { layOutStamp, type StampSettings, stampBaseline, stampPadding } from './draw/stampLayout'
export { layOutWatermark, usualWidth, type WatermarkTile } from './draw/watermarkLayout'
export { findFault } from './findFault'
export { hasSignature } from './findSignature'
export { fitField } from './fitField'
export { appendPages, arrangePaper, joinSheets, type PlacedPage, writePageOrder } from './joinPapers'
export { PdfToolProcessor, WorkerPdfProcessor } from './PdfToolProcessor'
export { findMissingPages, parsePageRange, writePageRange } from './parsePageRange'
export { isPdfFile, type PdfTool, stemOf, type ToolGroup, type ToolOption, toolGroups } from './pdfTool'
export { searchTools } from './searchTools'
export type { PdfToolError, PdfToolErrorCode, ProcessorOutput, ResultFacts } from './toolOutput'
export { preparePdfWorker } from './worker/pdfToolsWorkerClient'
