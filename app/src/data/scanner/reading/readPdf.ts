import type { PDFDocumentProxy } from 'pdfjs-dist'
import { readPageText } from '@/shared/services/readPageText'
import { failed, ok, type Result, type ScannerError, scannerError } from '../scannerErrors'
import { drawPage, openPaper } from './drawPdfPages'
import { type OcrOptions, runOcr } from './ocrPipeline'

/** The fewest letters and digits of a page; one with less is the picture of a page. */
const MIN_NATIVE_TEXT_CHARS = 50
export const PDF_OCR_PAGE_CAP = 10

export interface ReadPage {
  pageNumber: number
  text: string
  /** Where the text comes from: a picture, or what a PDF itself holds, or pictures within one. */
  source: 'image' | 'native' | 'ocr'
  fromCache: boolean
  durationMs: number
}

export interface ReadPages {
  pages: ReadPage[]
  /** What went wrong with single pages while others were read. */
  errors: ScannerError[]
}

async function readPages(document: PDFDocumentProxy, options: OcrOptions): Promise<ReadPages> {
  const pages: ReadPage[] = []
  const errors: ScannerError[] = []
  const scans: number[] = []
  for (let pageNumber = 1; pageNumber <= document.numPages; pageNumber += 1) {
    options.signal?.throwIfAborted()
    const start = performance.now()
    const text = (await readPageText(document, pageNumber)).trim()
    if ((text.match(/[\p{L}\p{N}]/gu)?.length ?? 0) < MIN_NATIVE_TEXT_CHARS) scans.push(pageNumber)
    else {
      pages.push({
        pageNumber,
        text,
        source: 'native',
        fromCache: false,
        durationMs: performance.now() - start,
      })
    }
  }
  for (const [index, pageNumber] of scans.slice(0, PDF_OCR_PAGE_CAP).entries()) {
    options.signal?.throwIfAborted()
    const start = performance.now()
    const result = await runOcr(await drawPage(document, pageNumber), {
      ...options,
      onProgress: (percent) =>
        options.onProgress?.((index * 100 + percent) / Math.min(scans.length, PDF_OCR_PAGE_CAP)),
    })
    if (result.ok) {
      pages.push({
        pageNumber,
        text: result.data.text,
        source: 'ocr',
        fromCache: !!result.data.fromCache,
        durationMs: performance.now() - start,
      })
    } else errors.push({ ...result.error, pageNumber })
  }
  if (scans.length > PDF_OCR_PAGE_CAP) {
    errors.push(
      scannerError('pdf-empty', { context: { totalPages: document.numPages, pageCap: PDF_OCR_PAGE_CAP } }),
    )
  }
  return { pages: pages.sort((a, b) => a.pageNumber - b.pageNumber), errors }
}

/** The text of a PDF. Pages that are pictures are recognized, as far as the cap allows. */
export async function readPdf(file: Blob, options: OcrOptions = {}): Promise<Result<ReadPages>> {
  const task = await openPaper(file)
  try {
    const read = await readPages(await task.promise, options)
    const [first] = read.errors
    if (!read.pages.length && first) return failed(first)
    return ok(read)
  } catch (cause) {
    if (options.signal?.aborted) return failed(scannerError('aborted'))
    const isLocked = (cause as Error | null)?.name === 'PasswordException'
    return failed(scannerError(isLocked ? 'pdf-encrypted' : 'pdf-decode', { cause }))
  } finally {
    await task.destroy()
  }
}
