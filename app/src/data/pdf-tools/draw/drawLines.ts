import type { PDFDocument, RGB } from '@cantoo/pdf-lib'
import { embedFont } from './embedContent'
import type { LinePlace } from './linePlaces'
import { drawUpright } from './uprightPage'

/** The distance from the edges in points. */
const margin = 28

interface Lines {
  size: number
  color: RGB
  /** What stands where on a page, which counts from 1. */
  linesOf: (page: number) => Partial<Record<LinePlace, string>>
}

/** Writes along the upper and lower edge of pages as people see them. */
export async function drawLines(
  document: PDFDocument,
  pages: readonly number[],
  { size, color, linesOf }: Lines,
): Promise<void> {
  const lines = pages.map((page) => ({ page, texts: linesOf(page) }))
  const font = await embedFont(document, lines.flatMap(({ texts }) => Object.values(texts)).join(''))
  for (const { page: number, texts } of lines) {
    const page = document.getPage(number - 1)
    drawUpright(page, (width, height) => {
      for (const [edge, baseline] of [
        ['top', height - margin - size * 0.7],
        ['bottom', margin],
      ] as const) {
        const left = texts[`${edge}Left`] ?? ''
        const middle = texts[`${edge}Middle`] ?? ''
        const right = texts[`${edge}Right`] ?? ''
        const widthOf = (text: string) => font.widthOfTextAtSize(text, size)
        const room = Math.max(1, width - 2 * margin)
        // What stands in the middle needs its room on both sides; a gap keeps neighbours apart.
        const needed = middle
          ? widthOf(middle) + 2 * Math.max(widthOf(left), widthOf(right)) + (left || right ? 2 * size : 0)
          : widthOf(left) + widthOf(right) + (left && right ? size : 0)
        const fitted = size * Math.min(1, room / Math.max(needed, 1))
        const draw = (text: string, place: (free: number) => number) =>
          text &&
          page.drawText(text, {
            x: margin + place(room - font.widthOfTextAtSize(text, fitted)),
            y: baseline,
            size: fitted,
            font,
            color,
          })
        draw(left, () => 0)
        draw(middle, (free) => free / 2)
        draw(right, (free) => free)
      }
    })
  }
}
