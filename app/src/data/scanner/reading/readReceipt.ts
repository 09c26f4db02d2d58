import { isHeic } from '@/shared/services/heic/readHeic'
import { shrinkPaper } from '@/shared/services/imageProcessor'
import { reportInfo } from '@/shared/services/logger'
import type { ScannerError } from '../scannerErrors'
import type { OcrOptions } from './ocrPipeline'
import { isPdf, runScannerPipeline } from './scannerInputAdapter'

export interface ReadReceipt {
  /** What to keep as the receipt: small, and without the place where it was photographed. */
  blob: Blob
  ocrText: string
  /** What went wrong with single pages. */
  scannerErrors: ScannerError[]
  /** Why there is no text at all. */
  topLevelError: ScannerError | null
  fromCache: boolean
}

async function compressReceipt(image: Blob): Promise<Blob> {
  try {
    return await shrinkPaper(image)
  } catch (error) {
    reportInfo({ message: 'The picture is kept as it is', error, source: 'readReceipt' })
    return image
  }
}

async function read(blob: Blob, options: OcrOptions): Promise<ReadReceipt> {
  const result = await runScannerPipeline(blob, options)
  if (!result.ok)
    return { blob, ocrText: '', scannerErrors: [], topLevelError: result.error, fromCache: false }
  const { pages, errors } = result.data
  return {
    blob,
    ocrText: pages
      .map(({ text }) => text)
      .filter(Boolean)
      .join('\n\n'),
    scannerErrors: errors,
    topLevelError: null,
    fromCache: pages[0]?.fromCache ?? false,
  }
}

/** Unused so far: reads a photographed receipt. */
export const ocrScannedReceipt = async (image: Blob, options: OcrOptions = {}): Promise<ReadReceipt> =>
  read(await compressReceipt(image), options)

/** Unused so far: reads a receipt that came as a file. Other files than pictures and PDFs are kept, not read. */
export async function ocrUploadedReceipt(
  file: Blob,
  options: OcrOptions = {},
): Promise<ReadReceipt & { pageCapWarning: ScannerError | null }> {
  const isDocument = await isPdf(file)
  const isImage = !isDocument && (file.type.startsWith('image/') || (await isHeic(file)))
  const nothing = { ocrText: '', scannerErrors: [], topLevelError: null, fromCache: false }
  const result =
    isDocument || isImage
      ? await read(isImage ? await compressReceipt(file) : file, options)
      : { ...nothing, blob: file }
  const pageCapWarning =
    result.scannerErrors.find(({ kind, context }) => kind === 'pdf-empty' && context?.pageCap) ?? null
  return { ...result, pageCapWarning }
}
