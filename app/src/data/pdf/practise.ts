import type { PdfGenerator } from './pdfGenerator'
import { getBlobFromGenerator } from './pdfUtils'

/** Makes a small paper: it reads the fonts, and lets the browser translate what all papers run through. */
export const practise = (generator: PdfGenerator): Promise<Blob> =>
  getBlobFromGenerator(
    generator.createPdf({
      defaultStyle: { font: 'Ubuntu' },
      content: [
        { text: 'Kelvora', bold: true },
        {
          layout: 'lightHorizontalLines',
          table: { widths: ['*', 'auto'], body: Array(40).fill(['Kelvora', '1']) },
        },
      ],
    }),
    true,
  )
