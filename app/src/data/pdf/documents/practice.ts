import type { PdfDocument } from '../pdfDocument'

declare module '../pdfDocument' {
  interface PdfDocuments {
    practice: null
  }
}

/** Nobody reads this one: a worker makes it before it is asked for a paper, and then takes a tenth less time for that. */
const practice: PdfDocument<null> = {
  build: () => ({
    content: [
      { text: 'Kelvora', bold: true },
      {
        layout: 'lightHorizontalLines',
        table: { widths: ['*', 'auto'], body: Array.from({ length: 40 }, () => ['Kelvora', '1']) },
      },
    ],
    footer: (page) => ({ text: `${page}` }),
  }),
}
export default practice
