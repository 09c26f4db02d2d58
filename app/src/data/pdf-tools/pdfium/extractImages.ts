import { parsePageRange } from '../parsePageRange'
import type { ReportProgress } from '../pdfTool'
import { openPdfium, type Size } from './openPdfium'
import { objectKinds, pageObjects } from './pageObjects'
import { type FoundImage, packImage, readImage, readImageSize } from './readImage'

/** Tells whether the same picture, a logo on each page, was there before. */
async function fingerprint(image: FoundImage): Promise<string> {
  const bytes = 'jpeg' in image ? image.jpeg : image.pixels.data
  const hash = await crypto.subtle.digest('SHA-256', bytes as Uint8Array<ArrayBuffer>)
  return `${'jpeg' in image ? '' : image.pixels.width} ${new Uint8Array(hash).join()}`
}

export interface ImageLimits {
  /** The least size in pixels. */
  minWidth?: number
  minHeight?: number
  /** The least size in bytes. */
  minSize?: number
  /** Each time that a picture is drawn, not only once. */
  keepsRepeated?: boolean
}

export async function extractImages(
  file: File,
  range: string,
  progress: ReportProgress,
  { minWidth = 0, minHeight = 0, minSize = 0, keepsRepeated = false }: ImageLimits = {},
) {
  const pdfium = await openPdfium(file)
  const { pageCount } = pdfium
  const pages = parsePageRange(range.trim() || `1-${pageCount}`, pageCount)
  const seen = new Set<string>()
  const found: (Awaited<ReturnType<typeof packImage>> & Size & { page: number })[] = []
  for (const [index, number] of pages.entries()) {
    const page = pdfium.engine.FPDF_LoadPage(pdfium.document, number - 1)
    if (!page) continue // The pictures of a broken page are as lost as the page; the others are not.
    for (const object of pageObjects(pdfium, page)) {
      if (pdfium.engine.FPDFPageObj_GetType(object) !== objectKinds.image) continue
      const size = readImageSize(pdfium, object)
      if (size.width < minWidth || size.height < minHeight) continue
      const image = readImage(pdfium, page, object)
      const mark = image && (await fingerprint(image))
      if (!mark || (seen.has(mark) && !keepsRepeated)) continue
      seen.add(mark)
      const packed = await packImage(image)
      if (packed.bytes.length >= minSize) found.push({ ...packed, ...size, page: number })
    }
    pdfium.engine.FPDF_ClosePage(page)
    progress(((index + 1) / pages.length) * 100)
  }
  return found
}
