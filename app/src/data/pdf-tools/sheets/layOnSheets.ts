import {
  concatTransformationMatrix,
  drawObject,
  PDFArray,
  PDFDict,
  type PDFDocument,
  PDFName,
  PDFNumber,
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

/** Sides of a sticky note's sign, which viewers draw in one size on each paper. */
const noteSize = 20

interface StickyNote {
  dict: PDFDict
  /** Its middle on the page as people see it. */
  x: number
  y: number
}

/** Notes that open when they are pressed: no drawing holds their words, so they move along. */
function stickyNotesOf(page: PDFPage): StickyNote[] {
  const { context } = page.doc
  const [a, b, c, d, e, f] = inverse(uprightMatrix(page))
  return (page.node.Annots()?.asArray() ?? []).flatMap((ref) => {
    const dict = context.lookup(ref)
    if (!(dict instanceof PDFDict) || dict.get(PDFName.of('Subtype')) !== PDFName.of('Text')) return []
    const rect = dict.lookup(PDFName.of('Rect'))
    const corners = rect instanceof PDFArray ? rect.asArray().map((part) => context.lookup(part)) : []
    const [left, bottom, right, top] = corners.map((part) =>
      part instanceof PDFNumber ? part.asNumber() : 0,
    )
    if (left === undefined || bottom === undefined || right === undefined || top === undefined) return []
    const across = (left + right) / 2
    const up = (bottom + top) / 2
    return [{ dict, x: a * across + c * up + e, y: b * across + d * up + f }]
  })
}

/** Puts a copy onto a sheet if its place is there. */
function pin({ dict }: StickyNote, sheet: PDFPage, x: number, y: number): void {
  const { width, height } = sheet.getSize()
  if (x < 0 || y < 0 || x > width || y > height) return
  const note = dict.clone(dict.context)
  for (const key of ['P', 'Popup', 'IRT', 'StructParent']) note.delete(PDFName.of(key))
  const half = noteSize / 2
  note.set(PDFName.of('Rect'), dict.context.obj([x - half, y - half, x + half, y + half]))
  sheet.node.addAnnot(dict.context.register(note))
}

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
  const notes = new Map(pages.map((page) => [page, stickyNotesOf(page)]))
  const firstSheets = new Map<number, PDFPage>()
  const seen = pages.map((page, index) => ({
    ...uprightSize(page),
    draw(sheet: PDFPage, x: number, y: number, scale: number) {
      if (!firstSheets.has(index)) firstSheets.set(index, sheet)
      for (const note of notes.get(page) ?? []) pin(note, sheet, x + note.x * scale, y + note.y * scale)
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
