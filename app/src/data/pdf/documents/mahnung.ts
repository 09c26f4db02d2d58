import { copyOf } from '@/data/dunning'
import { type MahnungDocument, mahnungPayload } from '../dunning/mahnungPayload'
import type { PdfDocument } from '../pdfDocument'
import { salesDefinition, watermark, watermarkColors } from '../sales'

declare module '../pdfDocument' {
  interface PdfDocuments {
    mahnung: MahnungDocument
  }
}

/** A reminder of an invoice. It is none itself, so it never carries one for programs. */
const mahnung: PdfDocument<MahnungDocument> = {
  build(source, paper) {
    const definition = salesDefinition(mahnungPayload(source, paper), paper, source.layout)
    const { withdrawnMark } = copyOf(source.letter)
    return source.letter.withdrawn
      ? { ...definition, background: watermark(withdrawnMark, watermarkColors.withdrawn) }
      : definition
  },
}
export default mahnung
