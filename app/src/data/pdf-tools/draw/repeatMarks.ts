import type { PDFDocument } from '@cantoo/pdf-lib'
import { parsePageRange } from '../parsePageRange'
import type { Placed } from './marks'
import { uprightSize } from './uprightPage'

/** Repeats marks on further pages. On a page of another size they keep their share of the room to each side. */
export function repeatMarks<Mark extends Placed>(
  document: PDFDocument,
  marks: readonly Mark[],
  range: string,
): Mark[] {
  const pages = parsePageRange(range, document.getPageCount())
  const sizeOf = (page: number) => uprightSize(document.getPage(page - 1))
  return marks.flatMap((mark) => [
    mark,
    ...pages
      .filter((page) => page !== mark.page)
      .map((page) => {
        const from = sizeOf(mark.page)
        const to = sizeOf(page)
        const along = (place: number, length: number, before: number, after: number) =>
          before > length ? (place / (before - length)) * Math.max(0, after - length) : 0
        return {
          ...mark,
          page,
          x: along(mark.x, mark.width, from.width, to.width),
          y: along(mark.y, mark.height, from.height, to.height),
        }
      }),
  ])
}
