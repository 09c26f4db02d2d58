import type { PdfDocument } from '../pdfDocument'

export interface DrawingData {
  svg: string
  /** The width in points. */
  width: number
  height: number
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    drawing: DrawingData
  }
}

/** A page that is just as large as its drawing. */
const drawing: PdfDocument<DrawingData> = {
  build: ({ svg, width, height }) => ({
    pageSize: { width, height },
    pageMargins: 0,
    content: { svg, width, height, font: 'Ubuntu', absolutePosition: { x: 0, y: 0 } },
  }),
}
export default drawing
