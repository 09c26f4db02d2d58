/*
 * Finds the pictures that a PDF's pages show and how large they appear. collectImageXObjects
 * starts a visit for each page; readPlaces walks through the content, keeps track of the current
 * matrix and reports each drawn name. A name that leads to a form starts a visit of the form's own
 * content from that place, and one that leads to a picture is noted in a map shared by all pages.
 */
import {
  decodePDFRawStream,
  PDFArray,
  PDFDict,
  type PDFDocument,
  PDFName,
  type PDFNumber,
  type PDFObject,
  PDFRawStream,
  PDFRef,
} from '@cantoo/pdf-lib'
import { type Matrix, multiply, unmoved } from '../pdfium/matrix'

export interface PlacedImage {
  ref: PDFRef
  stream: PDFRawStream
  /** The largest size at which a page shows it, in points. */
  width: number
  height: number
}

const name = PDFName.of
const deepest = 12

/**
 * Anything but six finite numbers counts as no movement, so damaged content can't spread NaN into
 * the sizes.
 */
const toMatrix = (numbers: readonly number[]) =>
  (numbers.length === 6 && numbers.every(Number.isFinite) ? numbers : unmoved) as Matrix

/** Numbers, names and operators; texts and pictures within the content are passed over. */
const tokens =
  /%[^\r\n]*|\((?:\\[\s\S]|[^\\()]|\((?:\\[\s\S]|[^\\()])*\))*\)|\bBI\s[\s\S]*?\sEI\b|\/[^\s/<>()[\]{}%]*|[^\s/<>()[\]{}%]+/g

/** Calls `draw` for whatever the content places, with its name and place. */
export function readPlaces(content: string, base: Matrix, draw: (name: string, place: Matrix) => void): void {
  // “q 100 0 0 50 0 0 cm /Im Do Q” on an unmoved base calls draw with “Im” and [100, 0, 0, 50, 0,
  // 0].
  let current = base
  const saved: Matrix[] = []
  let operands: string[] = []
  for (const [token] of content.matchAll(tokens)) {
    if (/^[-+.\d/]/.test(token)) {
      operands.push(token)
      continue
    }
    // A Q without its q goes back to the base. For cm the new matrix comes first and the current
    // one second; the order matters, as the two can't be swapped.
    if (token === 'q') saved.push(current)
    else if (token === 'Q') current = saved.pop() ?? base
    else if (token === 'cm') current = multiply(toMatrix(operands.slice(-6).map(Number)), current)
    else if (token === 'Do') draw(operands.at(-1)?.slice(1) ?? '', current)
    operands = []
  }
}

/** All pictures that pages show, also those within forms, each once. */
export function collectImageXObjects(document: PDFDocument): PlacedImage[] {
  const { context } = document
  const found = new Map<string, PlacedImage>()
  const resolve = (object: PDFObject | undefined) =>
    object instanceof PDFRef ? context.lookup(object) : object
  const dictOf = (object: PDFObject | undefined) => {
    const value = resolve(object)
    return value instanceof PDFDict ? value : undefined
  }
  const textOf = (object: PDFObject | undefined): string => {
    const value = resolve(object)
    // A page's content may be split into several streams; the line break keeps the last word of
    // one from growing into the first of the next.
    if (value instanceof PDFArray) return value.asArray().map(textOf).join('\n')
    if (!(value instanceof PDFRawStream)) return ''
    try {
      return new TextDecoder('latin1').decode(decodePDFRawStream(value).decode())
    } catch {
      return '' // Damaged: what it shows stays as it is.
    }
  }
  const visit = (content: string, resources: PDFDict | undefined, base: Matrix, depth: number) => {
    const objects = dictOf(resources?.get(name('XObject')))
    // The depth ends forms that draw themselves, which would otherwise never stop.
    if (!objects || depth > deepest) return
    readPlaces(content, base, (key, place) => {
      const ref = objects.get(name(key))
      const stream = resolve(ref)
      // The reference is the key under which a picture is found again, so one without it is passed
      // over.
      if (!(ref instanceof PDFRef && stream instanceof PDFRawStream)) return
      const { dict } = stream
      if (dict.get(name('Subtype')) === name('Form')) {
        const own = resolve(dict.get(name('Matrix')))
        const numbers =
          own instanceof PDFArray ? own.asArray().map((part) => (part as PDFNumber).asNumber()) : []
        // A form without resources of its own looks its names up in those of whoever draws it.
        visit(
          textOf(stream),
          dictOf(dict.get(name('Resources'))) ?? resources,
          multiply(toMatrix(numbers), place),
          depth + 1,
        )
      }
      if (dict.get(name('Subtype')) !== name('Image')) return
      const before = found.get(ref.toString())
      // A picture fills a square of 1 by 1, so the lengths of the matrix's two axes are its size,
      // also when turned: [0, 100, -50, 0, 0, 0] gives 100 by 50. Width and height grow separately
      // to the largest seen.
      found.set(ref.toString(), {
        ref,
        stream,
        width: Math.max(before?.width ?? 0, Math.hypot(place[0], place[1])),
        height: Math.max(before?.height ?? 0, Math.hypot(place[2], place[3])),
      })
    })
  }
  for (const { node } of document.getPages())
    visit(textOf(node.get(name('Contents'))), node.Resources(), unmoved, 0)
  return [...found.values()]
}
