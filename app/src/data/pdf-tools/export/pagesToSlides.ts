/*
 * Draws the pages of a PDF as pictures and packs them one to a slide. Notes are drawn into the
 * file first, so that both the sizes and the pictures come from that copy. The first picture also
 * serves as the preview.
 */
import { withNotesDrawn } from '../draw/withNotesDrawn'
import { drawManyPictures } from '../pdfium/drawPictures'
import { openPdfium } from '../pdfium/openPdfium'
import type { ReportProgress } from '../pdfTool'
import { type SlidePicture, writeSlides } from './writeSlides'

/** Each page as the picture on a slide. */
export async function pagesToSlides(source: File, dpi: number, progress: ReportProgress) {
  const file = await withNotesDrawn(source)
  const pdfium = await openPdfium(file)
  const pages = Array.from({ length: pdfium.pageCount }, (_, index) => index + 1)
  const sizes = pages.map((page) => pdfium.withPage(page - 1, (opened) => pdfium.sizeOf(opened)))
  const pictures: SlidePicture[] = []
  let done = 0
  const request = { file, pages, scale: dpi / 72, type: 'smallest', quality: 0.85 }
  await drawManyPictures(request, (page, bytes) => {
    const size = sizes[page - 1]
    // Stored by page number, so the slides keep their order whatever order the pictures arrive in.
    // 0x89 is the first byte of a PNG; other bytes count as JPEG.
    if (size) pictures[page - 1] = { size, bytes, ending: bytes[0] === 0x89 ? 'png' : 'jpg' }
    progress((++done / pages.length) * 95)
  })
  const [first] = pictures
  const preview =
    first && new Blob([first.bytes], { type: first.ending === 'jpg' ? 'image/jpeg' : 'image/png' })
  return { file: writeSlides(pictures), pages: pictures.length, preview }
}
