import {
  concatTransformationMatrix,
  drawObject,
  type PDFDocument,
  PDFName,
  type PDFPage,
  popGraphicsState,
  pushGraphicsState,
} from '@cantoo/pdf-lib'
import { type Matrix, uprightMatrix, uprightSize } from '../draw/uprightPage'
import { moveOutline, structureOf, writeOutline } from '../qpdf/structure'

/** A page as people see it, to be drawn on others. */
export interface SeenPage {
  width: number
  height: number
  /** `x` and `y` are the place of its lower left corner. */
  draw: (sheet: PDFPage, x: number, y: number, scale: number) => void
}

/** The inverse of a matrix that only turns and moves a page. */
const inverse = ([a, b, c, d, e, f]: Matrix): Matrix => [d, -b, -c, a, c * f - d * e, b * e - a * f]

/**
 * Puts the sheets that `layOut` adds in place of all pages, with bookmarks that lead there. Links and fields don't work
 * on them, so notes should be part of their pages before.
 */
export async function layOnSheets(
  document: PDFDocument,
  layOut: (pages: readonly SeenPage[]) => void,
): Promise<void> {
  const { catalog } = document
  const { outline } = structureOf(document)
  const pages = document.getPages()
  const filled = pages.filter(({ node }) => node.Contents())
  const embedded = await document.embedPages(
    filled,
    filled.map((page) => {
      const { x, y, width, height } = page.getCropBox()
      return { left: x, bottom: y, right: x + width, top: y + height }
    }),
    filled.map(
      (page) => [...inverse(uprightMatrix(page))] as [number, number, number, number, number, number],
    ),
  )
  const pictures = new Map(filled.map((page, index) => [page, embedded[index]]))
  const firstSheets = new Map<number, PDFPage>()
  const seen = pages.map((page, index) => ({
    ...uprightSize(page),
    draw(sheet: PDFPage, x: number, y: number, scale: number) {
      if (!firstSheets.has(index)) firstSheets.set(index, sheet)
      const picture = pictures.get(page)
      if (!picture) return // An empty page has no picture.
      sheet.pushOperators(
        pushGraphicsState(),
        concatTransformationMatrix(scale, 0, 0, scale, x, y),
        drawObject(sheet.node.newXObject('Page', picture.ref)),
        popGraphicsState(),
      )
    },
  }))
  for (let index = pages.length - 1; index >= 0; index--) document.removePage(index)
  layOut(seen)

  for (const key of ['Dests', 'StructTreeRoot', 'MarkInfo', 'PageLabels', 'OpenAction', 'AcroForm'])
    catalog.delete(PDFName.of(key))
  const sheets = document.getPages()
  const places = new Map(sheets.map((sheet, index) => [sheet, index]))
  writeOutline(
    document,
    moveOutline(outline, ({ page }) => {
      const sheet = firstSheets.get(page)
      return sheet && { page: places.get(sheet) ?? 0, view: ['Fit'] }
    }),
  )
}
