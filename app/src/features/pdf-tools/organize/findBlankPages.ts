import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist'
import { writePageRange } from '@/data/pdf-tools'

/** Wide enough for a line of writing, too small for a speck of dust. */
const width = 160
/** The share of a blank page that ink may cover: a scan's edges and specks stay below it. */
const mostInk = 0.0015

/** Drawing ends without an error where a picture can't be read: the page then lacks it. */
function isWholeOf({ objs, commonObjs }: PDFPageProxy): boolean {
  const drawn = [...(objs as Iterable<[string, unknown]>), ...(commonObjs as Iterable<[string, unknown]>)]
  return drawn.every(([, content]) => content !== null)
}

/** The pages without text that are as good as white: "2, 4". */
export async function findBlankPages(pdfDocument: PDFDocumentProxy): Promise<string> {
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d', { willReadFrequently: true })
  const blank: number[] = []
  if (!context) return ''
  for (let number = 1; number <= pdfDocument.numPages; number++) {
    const page = await pdfDocument.getPage(number)
    const { items } = await page.getTextContent()
    if (!items.some((item) => 'str' in item && item.str.trim())) {
      const viewport = page.getViewport({ scale: width / page.getViewport({ scale: 1 }).width })
      canvas.width = width
      canvas.height = Math.max(1, Math.round(viewport.height))
      await page.render({ canvas, viewport }).promise
      const { data } = context.getImageData(0, 0, canvas.width, canvas.height)
      let dark = 0
      for (let index = 0; index < data.length; index += 4) {
        if ((data[index] ?? 0) + (data[index + 1] ?? 0) + (data[index + 2] ?? 0) < 3 * 190) dark++
      }
      if (dark / (data.length / 4) < mostInk && isWholeOf(page)) blank.push(number)
    }
    page.cleanup()
  }
  return writePageRange(blank)
}
