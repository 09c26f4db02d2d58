import type { PDFDocument } from '@cantoo/pdf-lib'
import { uprightMatrix, uprightSize } from './uprightPage'

/** How much goes at each edge of the page as people see it, in percent. */
export interface CropEdges {
  left: number
  top: number
  right: number
  bottom: number
}

/** Less than this would leave nothing to see. */
const smallest = 5

/** Hides the edges of pages, which count from 1: what stands there is still in the file. */
export function cropPages(document: PDFDocument, pages: readonly number[], edges: CropEdges): void {
  const { left, top, right, bottom } = edges
  for (const number of pages) {
    const page = document.getPage(number - 1)
    const { width, height } = uprightSize(page)
    const [a, b, c, d, e, f] = uprightMatrix(page)
    const across = Math.max(smallest, 100 - left - right)
    const down = Math.max(smallest, 100 - top - bottom)
    const corner = (x: number, y: number) => [a * x + c * y + e, b * x + d * y + f] as const
    const [x1, y1] = corner((width * left) / 100, (height * (100 - top - down)) / 100)
    const [x2, y2] = corner((width * (left + across)) / 100, (height * (100 - top)) / 100)
    page.setCropBox(Math.min(x1, x2), Math.min(y1, y2), Math.abs(x2 - x1), Math.abs(y2 - y1))
  }
}
