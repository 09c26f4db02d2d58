import { isHeic } from '@/shared/services/heic/readHeic'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { failed, ok, type Result, scannerError } from '../scannerErrors'
import { type OcrOptions, runOcr } from './ocrPipeline'
import { type ReadPages, readPdf } from './readPdf'

export interface ScannerResult extends ReadPages {
  totalDurationMs: number
}

/** Whether a file is a PDF by its first bytes: a name or type may say anything. */
export async function isPdf(file: Blob): Promise<boolean> {
  return (await file.slice(0, 1024).text()).includes('%PDF-')
}

async function readImage(file: Blob, options: OcrOptions): Promise<Result<ReadPages>> {
  const start = performance.now()
  const result = await runOcr((await isHeic(file)) ? await convertToJpeg(file, 4000) : file, options)
  if (!result.ok) return result
  const { text, fromCache = false } = result.data
  const durationMs = performance.now() - start
  return ok({ pages: [{ pageNumber: 1, text, source: 'image', fromCache, durationMs }], errors: [] })
}

/** The text of a picture or PDF, page by page. The one way in for whoever has a file and wants its words. */
export async function runScannerPipeline(
  file: Blob,
  options: OcrOptions = {},
): Promise<Result<ScannerResult>> {
  const start = performance.now()
  try {
    const isImage = file.type.startsWith('image/') && file.type !== 'image/svg+xml'
    const read = (await isPdf(file))
      ? await readPdf(file, options)
      : isImage || (await isHeic(file))
        ? await readImage(file, options)
        : failed(scannerError('unsupported-format', { context: { type: file.type } }))
    if (!read.ok) return read
    const isEmpty = read.data.pages.every(({ text }) => !text.trim())
    if (isEmpty) return failed(read.data.errors[0] ?? scannerError('unknown'))
    return ok({ ...read.data, totalDurationMs: performance.now() - start })
  } catch (cause) {
    return failed(scannerError(options.signal?.aborted ? 'aborted' : 'unknown', { cause }))
  }
}
