import { findHeadings } from '../layout/findHeadings'
import { takeHeadsAndFeet } from '../layout/headsAndFeet'
import { joinPages } from '../layout/joinPages'
import { readDocument } from '../layout/readDocument'
import { packImage, readImage } from '../pdfium/readImage'
import type { ReportProgress } from '../pdfTool'
import { writeDocument } from './writeDocument'

/** A PDF as a text that can be changed. */
export async function pdfToDocument(file: File, progress: ReportProgress) {
  let missing = 0
  const pages = await readDocument(file, progress, async ({ blocks }, page, pdfium) => {
    for (const block of blocks) {
      if (block.kind !== 'picture') continue
      const image = readImage(pdfium, page, block.object)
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
