import type { PdfDocument } from '../pdfDocument'
import { practiceContent } from '../practise'

declare module '../pdfDocument' {
  interface PdfDocuments {
    practice: null
  }
}

/** Nobody reads this one: a worker makes it before it is asked for a paper, and then takes a tenth less time for that. */
const practice: PdfDocument<null> = {
  build: () => ({
    content: practiceContent(),
    footer: (page) => ({ text: `${page}` }),
  }),
}
export default practice
