/*
 * Redraws pages through a matrix and gives them boxes that begin at 0, 0, changing the document in
 * place. movePages first goes over the pages: it asks moveOf for the matrix and the new size,
 * wraps the content, and has moveNote take the annotations along. It keeps the matrices by page
 * reference, because a destination may lead to a page other than the one it stands on. Only when
 * that map is full does it visit the objects of the document and move the destinations.
 */
import {
  clip,
  concatTransformationMatrix,
  endPath,
  PDFArray,
  PDFDict,
  type PDFDocument,
  PDFName,
  PDFNumber,
  type PDFPage,
  PDFRef,
  popGraphicsState,
  pushGraphicsState,
  rectangle,
} from '@cantoo/pdf-lib'
import type { Matrix } from '../draw/uprightPage'
import { transform } from '../pdfium/matrix'
import { visitObjects } from '../qpdf/visitObjects'

interface Move {
  matrix: Matrix
  /** The size of the page afterwards, which begins at 0, 0. */
  width: number
  height: number
}

const name = PDFName.of

const numbersOf = (list: PDFArray) =>
  list.asArray().map((part) => (part instanceof PDFNumber ? part.asNumber() : 0))

function moveNote(note: PDFDict, matrix: Matrix): void {
  for (const key of ['Rect', 'QuadPoints', 'L', 'Vertices', 'CL']) {
    const list = note.context.lookup(note.get(name(key)))
    if (!(list instanceof PDFArray)) continue
    let numbers = numbersOf(list)
    // Two corners don't suffice for a slanting turn, so all four are moved and the box around them
    // is taken. Where (x, y) goes to (-y, x), [10, 20, 30, 50] becomes [-50, 10, -20, 30], again
    // with the smaller values first.
    if (key === 'Rect') {
      const [left = 0, bottom = 0, right = 0, top = 0] = numbers
      numbers = [left, bottom, right, bottom, left, top, right, top]
    }
    // Numbers come in pairs: an even index takes the next number as its y, an odd one adds
    // nothing.
    const moved = numbers.flatMap((x, index) =>
      index % 2 ? [] : transform(matrix, x, numbers[index + 1] ?? 0),
    )
    const xs = moved.filter((_, index) => index % 2 === 0)
    const ys = moved.filter((_, index) => index % 2)
    const rect = [Math.min(...xs), Math.min(...ys), Math.max(...xs), Math.max(...ys)]
    note.set(name(key), note.context.obj(key === 'Rect' ? rect : moved))
  }
  const strokes = note.context.lookup(note.get(name('InkList')))
  if (!(strokes instanceof PDFArray)) return
  const movedStrokes = strokes.asArray().map((part) => {
    const stroke = note.context.lookup(part)
    const numbers = stroke instanceof PDFArray ? numbersOf(stroke) : []
    return numbers.flatMap((x, index) => (index % 2 ? [] : transform(matrix, x, numbers[index + 1] ?? 0)))
  })
  note.set(name('InkList'), note.context.obj(movedStrokes))
}

/** Scales, moves or turns what stands on pages, together with their notes and the links that lead to a spot on them. */
export function movePages(document: PDFDocument, moveOf: (page: PDFPage) => Move): void {
  const { context } = document
  const moves = new Map<string, Matrix>()
  for (const page of document.getPages()) {
    const { matrix, width, height } = moveOf(page)
    // Read before the boxes below are replaced, as the clip needs the old one.
    const visible = page.getCropBox()
    moves.set(String(page.ref), matrix)
    // The matrix comes before the rectangle, so the clip is given in the old coordinates.
    const before = context.contentStream([
      pushGraphicsState(),
      concatTransformationMatrix(...matrix),
      // What was cropped off would come back on a larger page.
      rectangle(visible.x, visible.y, visible.width, visible.height),
      clip(),
      endPath(),
    ])
    // Wrapping needs the contents as an array, which normalizing makes of a single stream.
    page.node.normalize()
    page.node.wrapContentStreams(
      context.register(before),
      context.register(context.contentStream([popGraphicsState()])),
    )
    for (const key of ['CropBox', 'BleedBox', 'TrimBox', 'ArtBox']) page.node.delete(name(key))
    page.node.set(name('MediaBox'), context.obj([0, 0, width, height]))
    page.node.set(name('CropBox'), context.obj([0, 0, width, height])) // Pages may inherit one.
    for (const ref of page.node.Annots()?.asArray() ?? []) {
      const note = context.lookup(ref)
      if (note instanceof PDFDict) moveNote(note, matrix)
    }
  }
  visitObjects(context, (object) => {
    if (!(object instanceof PDFArray)) return
    const [page, kind, x, y] = object.asArray()
    // Names are shared instances in pdf-lib, so comparing them by identity works.
    const matrix = page instanceof PDFRef && kind === name('XYZ') && moves.get(String(page))
    if (!matrix) return
    const at = (part: unknown) => (part instanceof PDFNumber ? part.asNumber() : 0)
    const [left, top] = transform(matrix, at(x), at(y))
    // A null coordinate stays null, which tells a viewer to keep its present position.
    if (x instanceof PDFNumber) object.set(2, PDFNumber.of(left))
    if (y instanceof PDFNumber) object.set(3, PDFNumber.of(top))
  })
}
