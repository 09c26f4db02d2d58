/*
 * Opens both files side by side, pairs their pages, and tells or shows where a pair differs. Pages
 * are traced by their words, or by a tiny picture where there is little text, and pairInOrder
 * matches these traces. Its pairs then go to comparePair, or to show, which draws at twice the
 * resolution. Both bring the two pictures to one size first, as they are compared pixel by pixel.
 */
import { openPdfium, type Pdfium, type Pixels } from '../pdfium/openPdfium'
import { comparePagePixelDiff } from './comparePagePixelDiff'
import { findPlaces, type Place } from './findPlaces'
import { type PagePair, type PageTrace, pairInOrder } from './pairPages'
import type { PageEntry } from './summarizePageDiffs'

export interface PageDifference extends PageEntry {
  places: readonly Place[]
}

const dpi = 110
/** Sharp also where a difference is shown enlarged. */
const shownDpi = 220
/** A page with fewer letters is known by its look. */
const fewLetters = 60
const lookScale = 0.03

function traceOf(pdfium: Pdfium, index: number): PageTrace {
  return pdfium.withPage(index, (page) => {
    const text = pdfium.textOf(page)
    const look: number[] = []
    if (text.length < fewLetters) {
      const { data } = pdfium.draw(page, lookScale)
      // A pixel takes four bytes, and the second one, green, stands in for its grey value.
      for (let at = 0; at < data.length; at += 4) look.push(data[at + 1] ?? 0)
    }
    return { words: new Set(text.split(/\s+/).filter(Boolean)), look }
  })
}

/** Lays a picture on white, from the upper left corner. */
function layOn({ width, height, data }: Pixels, size: { width: number; height: number }): Pixels {
  if (width === size.width && height === size.height) return { width, height, data }
  const larger = new Uint8ClampedArray(size.width * size.height * 4).fill(255)
  for (let row = 0; row < height; row++)
    larger.set(data.subarray(row * width * 4, (row + 1) * width * 4), row * size.width * 4)
  return { ...size, data: larger }
}

/**
 * Compares four bytes at a time as one number. The views cover the whole buffers, so the pixels
 * have to fill them from the first byte.
 */
function isSame({ data: a }: Pixels, { data: b }: Pixels): boolean {
  const first = new Uint32Array(a.buffer)
  const second = new Uint32Array(b.buffer)
  return first.length === second.length && first.every((pixel, index) => pixel === second[index])
}

/** Two versions of a file, page by page. */
export async function openComparison(files: readonly [File, File]) {
  const [before, after] = await Promise.all([openPdfium(files[0]), openPdfium(files[1])])
  const traceBy = (pdfium: Pdfium) => {
    const known = new Map<number, PageTrace>()
    return (index: number): PageTrace | null => {
      if (index >= pdfium.pageCount) return null
      // pairInOrder looks one page ahead and later asks for the same page again, so a trace is
      // kept rather than read twice.
      const trace = known.get(index) ?? traceOf(pdfium, index)
      known.set(index, trace)
      return trace
    }
  }

  const drawPair = (pair: PagePair, scale: number): { a: Pixels | null; b: Pixels | null } => {
    const draw = (pdfium: Pdfium, number: number | null) =>
      number ? pdfium.withPage(number - 1, (page) => pdfium.draw(page, scale)) : null
    const a = draw(before, pair.before)
    const b = draw(after, pair.after)
    if (!a || !b) return { a, b }
    // Takes the larger side of each, so nothing is cut off: 600 by 900 and 900 by 600 both become
    // 900 by 900.
    const size = { width: Math.max(a.width, b.width), height: Math.max(a.height, b.height) }
    return { a: layOn(a, size), b: layOn(b, size) }
  }
  return {
    /** Found while the first ones are compared. */
    findPairs: () => pairInOrder(traceBy(before), traceBy(after)),
    comparePair(pair: PagePair): PageDifference {
      const { a, b } = drawPair(pair, dpi / 72)
      if (!a || !b) return { missingIn: a ? 'after' : 'before', places: [] }
      if (isSame(a, b)) return { hasDiff: false, diffPercent: 0, places: [] }
      // Greys have one value in all colours.
      const { diffBuffer, diffPercent } = comparePagePixelDiff(a, b, { highlight: [255, 0, 0] })
      // The highlight is 255 in red and 0 in green, so a pixel whose two values differ is one that
      // was marked as changed.
      const hasChanged = (pixel: number) => diffBuffer[pixel * 4] !== diffBuffer[pixel * 4 + 1]
      const places = findPlaces(a.width, a.height, hasChanged)
      // Goes by the places, not the percentage: scattered groups of one or two pixels can leave
      // diffPercent above 0 while hasDiff is false.
      return { hasDiff: places.length > 0, diffPercent, places }
    },
    /** Draws both pages, and what differs over the older one. */
    show(pair: PagePair, highlight: readonly [number, number, number]) {
      const { a, b } = drawPair(pair, shownDpi / 72)
      const over = a && b && { ...a, data: comparePagePixelDiff(a, b, { highlight }).diffBuffer }
      return { before: a, after: b, over }
    },
  }
}
