import type { PDFDocumentProxy } from 'pdfjs-dist'

const words = /signature|signed|sign here|unterschrift|gezeichnet|unterzeichne/i
/** The longest label of a line to sign on, without the line itself: longer ones only speak of signing. */
const longest = 60
/** A line that is written as a text, at its end. */
const typedLine = /[_.…]{3,}\s*$/
const usualWidth = 150

/** Where a signature stands: in points from the upper left. */
export interface SignatureLine {
  page: number
  x: number
  baseline: number
  width: number
}

/** The last line of a document that wants to be signed, else the foot of its last page. */
export async function findSignatureLine(pdfDocument: PDFDocumentProxy): Promise<SignatureLine> {
  const count = pdfDocument.numPages
  const open = async (number: number) => {
    const page = await pdfDocument.getPage(number)
    const viewport = page.getViewport({ scale: 1 / page.userUnit })
    return { page, viewport, width: Math.min(usualWidth, viewport.width * 0.4) }
  }
  // The line to sign on stands at the end, before a few annexes at most.
  for (let number = count; number > Math.max(0, count - 5); number--) {
    const { page, viewport, width } = await open(number)
    const { items } = await page.getTextContent()
    const label = items.findLast(
      (item) =>
        'str' in item && item.str.replace(/[_.…\s]{2,}/g, ' ').length < longest && words.test(item.str),
    )
    if (!label || !('str' in label)) continue
    const [, , , , left = 0, bottom = 0] = label.transform as number[]
    const [x = 0, y = 0] = viewport.convertToViewportPoint(left, bottom)
    const start = label.str.search(typedLine)
    if (start > 0) {
      return { page: number, x: x + (label.width * start) / label.str.length, baseline: y + 4, width }
    }
    // "Signature:" is signed behind the colon, a word below a line above that line.
    return /:\s*$/.test(label.str)
      ? { page: number, x: x + label.width + 6, baseline: y + 4, width }
      : { page: number, x, baseline: y - (label.height || 10) * 1.2, width }
  }
  const { viewport, width } = await open(count)
  return { page: count, x: viewport.width * 0.9 - width, baseline: viewport.height * 0.9, width }
}
