import { readWords } from '@/data/scanner/reading/readWords'
import { workSideBySide } from '@/shared/utils/workSideBySide'
import { encodePixels } from '../pdfium/encodePixels'
import { openPdfium } from '../pdfium/openPdfium'
import type { ReportProgress } from '../pdfTool'
import { readFile } from '../qpdf/editFile'
import { savePdf } from '../qpdf/structure'
import { PdfToolFailure } from '../toolOutput'
import { writeHiddenText } from './writeHiddenText'

/** With fewer letters a page is the picture of one, with a stamp or a number on it. */
const fewestLetters = 50
const dpi = 200

/** Makes the pages searchable that hold no text yet; null where all of them do. */
export async function recognizePdf(file: File, progress: ReportProgress): Promise<Uint8Array | null> {
  const pdfium = await openPdfium(file)
  const indexes = Array.from({ length: pdfium.pageCount }, (_, index) => index)
  const scans = indexes.filter(
    (index) => (pdfium.withPage(index, pdfium.textOf).match(/[\p{L}\p{N}]/gu)?.length ?? 0) < fewestLetters,
  )
  if (!scans.length) return null
  const document = await readFile(file)
  const read: Parameters<typeof writeHiddenText>[1][number][] = []
  await workSideBySide(scans, 3, async (index) => {
    const pixels = pdfium.withPage(index, (page) => pdfium.draw(page, dpi / 72))
    const picture = new Blob([await encodePixels(pixels, 'image/jpeg', 0.9)], { type: 'image/jpeg' })
    const found = await readWords(picture).catch((error: Error) => {
      throw new PdfToolFailure('NOT_RECOGNIZED', error.message, { file: file.name })
    })
    read.push({ page: document.getPage(index), ...found })
    progress((read.length / scans.length) * 95)
  })
  await writeHiddenText(document, read)
  return savePdf(document)
}
