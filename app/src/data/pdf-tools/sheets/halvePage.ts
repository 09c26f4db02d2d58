/*
 * Splits a page by showing the same content twice through different crop boxes. The halves are
 * laid out on the page as people see it, then carried into the page's own coordinates, where the
 * notes' places are compared with them.
 */
import {
  PDFArray,
  PDFDict,
  type PDFDocument,
  PDFName,
  PDFNumber,
  PDFPage,
  PDFPageLeaf,
} from '@cantoo/pdf-lib'
import { uprightMatrix, uprightSize } from '../draw/uprightPage'
import { transform } from '../pdfium/matrix'

const name = PDFName.of

/** Puts two pages in place of one: both are the same, and each shows its half, with the notes that lie there. */
export function halvePage(document: PDFDocument, index: number, isBeside: boolean): void {
  const { context } = document
  const page = document.getPage(index)
  const { width, height } = uprightSize(page)
  const matrix = uprightMatrix(page)
  // What a page inherits has to be its own before it is copied.
  const { Resources } = page.node.normalizedEntries()
  page.node.set(name('Resources'), Resources)
  page.node.set(name('MediaBox'), page.node.MediaBox())
  page.setRotation(page.getRotation())
  // The copy is shallow: both pages refer to the same content. Entries set after this, such as the
  // crop box and the notes, belong to one page alone.
  const leaf = PDFPageLeaf.fromMapWithContext(new Map(page.node.entries()), context)
  const second = PDFPage.of(leaf, context.register(leaf), document)
  document.insertPage(index + 1, second)

  const notes = page.node.Annots()?.asArray() ?? []
  // In reading order: left before right, or upper before lower, as heights count from the bottom.
  const halves = isBeside
    ? [
        [0, 0, width / 2, height],
        [width / 2, 0, width, height],
      ]
    : [
        [0, height / 2, width, height],
        [0, 0, width, height / 2],
      ]
  for (const [place, half] of [page, second].entries()) {
    const [left = 0, bottom = 0, right = 0, top = 0] = halves[place] ?? []
    const [x1, y1] = transform(matrix, left, bottom)
    const [x2, y2] = transform(matrix, right, top)
    // On a turned page the corners can change places, so the smaller values give the origin.
    const x = Math.min(x1, x2)
    const y = Math.min(y1, y2)
    const wide = Math.abs(x2 - x1)
    const high = Math.abs(y2 - y1)
    half.setCropBox(x, y, wide, high)
    const own = notes.filter((ref) => {
      const note = context.lookup(ref)
      const rect = note instanceof PDFDict && context.lookup(note.get(name('Rect')))
      // A note without a place stays with the first half, so it isn't doubled.
      if (!(rect instanceof PDFArray)) return half === page
      const [a = 0, b = 0, c = 0, d = 0] = rect
        .asArray()
        .map((part) => (part instanceof PDFNumber ? part.asNumber() : 0))
      const middleX = (a + c) / 2
      const middleY = (b + d) / 2
      // The upper bounds are left out: with halves meeting at 400, a note centred there goes to
      // one page only.
      const isInside = middleX >= x && middleX < x + wide && middleY >= y && middleY < y + high
      return isInside
    })
    if (own.length) half.node.set(name('Annots'), context.obj(own))
    else half.node.delete(name('Annots'))
  }
}
