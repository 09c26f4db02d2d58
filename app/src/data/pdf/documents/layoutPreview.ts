import type { DocKind, LayoutBlock, PageStyle } from '@/data/pdf-templates'
import { type SampleSender, samplePaper } from '../layout-preview/samplePapers'
import type { PdfDocument } from '../pdfDocument'
import { resolveDocDefinition } from '../sales'

export interface LayoutPreview {
  docKind: DocKind
  blocks: LayoutBlock[]
  pageStyle?: PageStyle | null
  sender: SampleSender
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    layoutPreview: LayoutPreview
  }
}

/** A layout with a sample paper, as the same layout would print a real one. */
const layoutPreview: PdfDocument<LayoutPreview> = {
  build: ({ docKind, blocks, pageStyle, sender }, paper) => {
    const template = { blocks, ...(pageStyle && { pageStyle }) }
    const definition = resolveDocDefinition(samplePaper(docKind, paper, sender), paper, template)
    return definition ?? { content: [] }
  },
}
export default layoutPreview
