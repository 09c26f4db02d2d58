import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist'
import { writePageRange } from '@/data/pdf-tools'
import { isBlankPicture } from './isBlankPicture'

/** In a smaller picture the thin lines of a signature would be as good as white. */
const width = 600

/** Drawing ends without an error where a picture can't be read: the page then lacks it. */
function isWholeOf({ objs, commonObjs }: PDFPageProxy): boolean {
  const drawn = [...(objs as Iterable<[string, unknown]>), ...(commonObjs as Iterable<[string, unknown]>)]
  return drawn.every(([, content]) => content !== null)
}

/** The pages on which nothing stands: "2, 4". */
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
      const picture = context.getImageData(0, 0, canvas.width, canvas.height)
      if (isBlankPicture(picture) && isWholeOf(page)) blank.push(number)
    }
    page.cleanup()
  }
  return writePageRange(blank)
}
