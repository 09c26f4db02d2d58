import { workSideBySide } from '@/shared/utils/workSideBySide'
import { encodePixels } from '../pdfium/encodePixels'
import { openPdfium } from '../pdfium/openPdfium'
import type { ReportProgress } from '../pdfTool'
import { type SlidePicture, writeSlides } from './writeSlides'

/** Text is smaller as a PNG, and sharper; photos are smaller as a JPEG. */
async function packSmallest(pixels: Parameters<typeof encodePixels>[0]) {
  const [jpg, png] = await Promise.all([
    encodePixels(pixels, 'image/jpeg', 0.85),
    encodePixels(pixels, 'image/png'),
  ])
  return jpg.length < png.length
    ? { ending: 'jpg' as const, bytes: jpg }
    : { ending: 'png' as const, bytes: png }
}

/** Each page as the picture on a slide. */
export async function pagesToSlides(file: File, dpi: number, progress: ReportProgress) {
  const pdfium = await openPdfium(file)
  const indexes = Array.from({ length: pdfium.pageCount }, (_, index) => index)
  const pictures: SlidePicture[] = []
  let done = 0
  await workSideBySide(indexes, 4, async (index) => {
    const { size, pixels } = pdfium.withPage(index, (page) => ({
      size: pdfium.sizeOf(page),
      pixels: pdfium.draw(page, dpi / 72),
    }))
    pictures[index] = { size, ...(await packSmallest(pixels)) }
    progress((++done / indexes.length) * 95)
  })
  const [first] = pictures
  const preview =
    first && new Blob([first.bytes], { type: first.ending === 'jpg' ? 'image/jpeg' : 'image/png' })
  return { file: writeSlides(pictures), pages: pictures.length, preview }
}
