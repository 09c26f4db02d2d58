import { readWords } from '@/data/scanner/reading/readWords'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { workSideBySide } from '@/shared/utils/workSideBySide'
import type { ReportProgress } from '../pdfTool'
import { picturesToPdf } from '../pictures/picturesToPdf'
import { openPdf, savePdf } from '../qpdf/structure'
import { PdfToolFailure } from '../toolOutput'
import { writeHiddenText } from './writeHiddenText'

/** The width of an A4 sheet in inches. */
const a4Width = 8.27
/** The shorter side of a straightened sheet, in pixels. */
const shortestSide = 1600
/** Sharp enough to print; ten pages stay below 4 MB. */
const longestSide = 2400

/** An A4 sheet comes out as one, however few pixels the camera has for it. */
export function dpiOfScan(width: number, height: number): number {
  const [short, long] = width < height ? [width, height] : [height, width]
  const share = Math.max(short / shortestSide, long / longestSide)
  return (shortestSide / a4Width) * share
}

export async function scansToPdf(
  files: readonly File[],
  isSearchable: boolean,
  progress: ReportProgress,
): Promise<Uint8Array> {
  const pages = new Map<File, File>()
  await workSideBySide(files, 3, async (file) => {
    const jpeg = await convertToJpeg(file, longestSide).catch((error: Error) => {
      throw new PdfToolFailure('PICTURE_UNREADABLE', error.message, { file: file.name })
    })
    pages.set(file, new File([jpeg], file.name, { type: jpeg.type }))
    progress((pages.size / files.length) * 20)
  })
  const ordered = files.map((file) => pages.get(file) ?? file)
  const { bytes } = await picturesToPdf(ordered, 'own', () => {}, dpiOfScan)
  if (!isSearchable) return bytes
  const document = await openPdf(bytes)
  const read: Parameters<typeof writeHiddenText>[1][number][] = []
  await workSideBySide([...ordered.entries()], 3, async ([index, file]) => {
    const found = await readWords(file).catch((error: Error) => {
      throw new PdfToolFailure('NOT_RECOGNIZED', error.message, { file: file.name })
    })
    read.push({ page: document.getPage(index), ...found })
    progress(20 + (read.length / files.length) * 75)
  })
  await writeHiddenText(document, read)
  return savePdf(document)
}
