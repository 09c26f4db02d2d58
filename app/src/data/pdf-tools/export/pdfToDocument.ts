/*
 * Turns a PDF into a text document. While the pages are read, each picture block gets its image,
 * either from its own object in the PDF or cut out of a drawing of the page. Then heads and feet
 * are taken from the pages, the pages are joined into one flow, headings are marked in it, and the
 * whole is written. Pictures that gave no image are counted and reported as losses.
 */
import { findHeadings } from '../layout/findHeadings'
import { takeHeadsAndFeet } from '../layout/headsAndFeet'
import { joinPages } from '../layout/joinPages'
import type { Box } from '../layout/letters'
import { readDocument } from '../layout/readDocument'
import type { Pixels } from '../pdfium/openPdfium'
import { packImage, readImage } from '../pdfium/readImage'
import type { ReportProgress } from '../pdfTool'
import { writeDocument } from './writeDocument'

/** Pixels a point. */
const sharpness = 2.5

/** A part of the page as it looks. */
function cutOut({ width, height, data }: Pixels, box: Box): { pixels: Pixels } | null {
  // Rounds outwards and stays on the page: a box from 10 to 20.1 points covers the pixels 25 to
  // 51, and a left of -4 becomes 0.
  const [left, top] = [box.left, box.top].map((place) => Math.max(0, Math.floor(place * sharpness))) as [
    number,
    number,
  ]
  const w = Math.min(width, Math.ceil(box.right * sharpness)) - left
  const h = Math.min(height, Math.ceil(box.bottom * sharpness)) - top
  if (w < 1 || h < 1) return null
  const part = new Uint8ClampedArray(w * h * 4)
  for (let y = 0; y < h; y++) {
    // Four bytes a pixel, copied row by row, because the page's rows are longer than the part's.
    const from = ((top + y) * width + left) * 4
    part.set(data.subarray(from, from + w * 4), y * w * 4)
  }
  return { pixels: { width: w, height: h, data: part } }
}

/** A PDF as a text that can be changed. */
export async function pdfToDocument(file: File, progress: ReportProgress) {
  let missing = 0
  const pages = await readDocument(file, progress, async ({ blocks }, page, pdfium) => {
    let drawn: Pixels | undefined
    for (const block of blocks) {
      if (block.kind !== 'picture') continue
      // Drawn at the first block that needs it and kept for the others on the same page.
      if (block.object === null) drawn ??= pdfium.draw(page, sharpness)
      const image =
        block.object === null ? drawn && cutOut(drawn, block) : readImage(pdfium, page, block.object)
      if (image) block.file = await packImage(image)
      else missing++
    }
  })
  const edges = takeHeadsAndFeet(pages)
  const blocks = joinPages(pages)
  findHeadings(blocks)
  const document = await writeDocument({ pages, blocks, ...edges })
  return { document, pages: pages.length, losses: missing ? { missing: { picture: missing } } : undefined }
}
