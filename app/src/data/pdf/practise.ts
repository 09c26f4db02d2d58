import type { Content } from 'pdfmake/interfaces'
import { type PdfGenerator, readRegisteredVfs } from './pdfGenerator'
import { getBlobFromGenerator } from './pdfUtils'

/** Fonts as the generator has read them, by family and face. */
type ReadFonts = Record<string, Record<string, { font?: { layout?: unknown } }>>

/** Made anew each time: the generator writes into what it is given. */
export const practiceContent = (): Content => [
  { text: 'Kelvora', bold: true },
  {
    layout: 'lightHorizontalLines',
    table: { widths: ['*', 'auto'], body: Array.from({ length: 40 }, () => ['Kelvora', '1']) },
  },
]

/** Makes a small paper: it reads the fonts, and lets the browser translate what all papers run through. */
export async function practise(generator: PdfGenerator): Promise<ReadFonts> {
  const paper = generator.createPdf({
    defaultStyle: { font: 'Ubuntu' },
    content: practiceContent(),
  })
  const document: { fontCache?: ReadFonts } = Object(await paper.getStream())
  await getBlobFromGenerator(paper, true)
  return document.fontCache ?? {}
}

/** Puts fonts that were read in the place of their files: the generator would read these anew for every paper. */
export function keepFonts(generator: PdfGenerator, fonts: ReadFonts): void {
  const files = readRegisteredVfs(generator)
  if (!files) return
  for (const [family, faces] of Object.entries(fonts)) {
    for (const [face, { font }] of Object.entries(faces)) {
      const file = generator.fonts?.[family]?.[face as 'normal']
      if (typeof file === 'string' && typeof font?.layout === 'function') files[file] = font
    }
  }
}
