import { reportError, reportWarn } from '@/shared/services/logger'
import { saveFile } from '@/shared/utils/io/saveFile'
import { nowIso } from '@/shared/utils/plain'
import { getUserUnits } from '@/shared/utils/units'
import type {
  DocumentKind,
  PdfDocuments,
  PdfRequest,
  PdfWorkerAnswer,
  PdfWorkerProgress,
} from './pdfDocument'
import type { PdfMaker } from './pdfMaker'
import { endPdfWorker, type PdfWorkers, returnPdfWorker, takePdfWorker } from './pdfWorkers'
import { printHtml } from './printHtml'
import workerUrl from './worker/pdf.worker?worker&url'

/** How long a worker may give no sign of life. One that still works may take longer: the page would block. */
const longestSilence = 35_000

/** "print": this device could not make the PDF, and a plain page went to the printer. */
export type PdfExportResult = 'download' | 'print' | 'cancelled'

export interface MakeOptions {
  /** Aborting it ends the worker. */
  signal?: AbortSignal
  /** Called with how far the work is, from 0 to 1. */
  onProgress?: (done: number) => void
  /** The time that the document tells, ISO 8601; now by default. */
  createdAt?: string
  /** The colour of whoever sends the paper; too light ones get darker. */
  accentColor?: string | undefined
  /** Workers for many documents, one after the other: they load code and fonts once. */
  workers?: PdfWorkers
}

/**
 * Makes a document and hands it to the user. Only "download" means that the user has the file. `locale` is the
 * language of the paper, `data` what its file in `documents` asks for.
 */
export async function exportDocument<Kind extends DocumentKind>(
  kind: Kind,
  locale: string,
  data: PdfDocuments[Kind] | Promise<PdfDocuments[Kind]>,
  fileName: string,
  options: MakeOptions = {},
): Promise<PdfExportResult> {
  const source = 'pdfExportService.exportPdf'
  const { signal } = options
  try {
    const request = requestFor(kind, locale, await data, options)
    let blob: Blob
    try {
      blob = await generate(request, options)
    } catch (error) {
      if (signal?.aborted) return 'cancelled'
      reportError({ message: 'PDF export failed on main thread, falling back to print', error, source })
      const maker = await loadPdfMaker()
      printHtml(await maker.makeHtml(request))
      return 'print'
    }
    if (signal?.aborted) return 'cancelled'
    const { status } = await saveFile(blob, `${fileName}.pdf`)
    return status === 'cancelled' ? 'cancelled' : 'download'
  } catch (error) {
    reportError({ message: 'PDF export failed', error, source })
    throw error
  }
}

/** Makes the file without saving it. Throws the signal's reason when it is aborted. */
export const makeDocument = <Kind extends DocumentKind>(
  kind: Kind,
  locale: string,
  data: PdfDocuments[Kind],
  options: MakeOptions = {},
): Promise<Blob> => generate(requestFor(kind, locale, data, options), options)

const requestFor = <Kind extends DocumentKind>(
  kind: Kind,
  locale: string,
  data: PdfDocuments[Kind],
  { createdAt = nowIso(), accentColor }: MakeOptions,
): PdfRequest<Kind> => ({ kind, locale, createdAt, data, accentColor, units: getUserUnits() })

async function generate(request: PdfRequest, options: MakeOptions): Promise<Blob> {
  try {
    return await generatePdfInWorker(request, options)
  } catch (error) {
    options.signal?.throwIfAborted()
    reportWarn({
      message: 'PDF export worker failed, retrying on main thread',
      error,
      source: 'pdfExportService.generatePdfBlob',
    })
    const blob = await generatePdfOnMainThread(request)
    options.signal?.throwIfAborted()
    return blob
  }
}

function generatePdfInWorker(
  request: PdfRequest,
  { signal, onProgress, workers }: MakeOptions,
): Promise<Blob> {
  return new Promise((resolve, reject) => {
    signal?.throwIfAborted()
    const worker = takePdfWorker(workers)
    let isFinished = false
    const finish = (settle: () => void, isUsable = false) => {
      if (isFinished) return
      isFinished = true
      clearTimeout(timer)
      signal?.removeEventListener('abort', cancel)
      try {
        if (isUsable) returnPdfWorker(worker, workers)
        else endPdfWorker(worker)
      } catch (error) {
        reportWarn({
          message: 'Failed to terminate worker',
          error,
          source: 'pdfExportService.generatePdfInWorker',
        })
      }
      settle()
    }
    const cancel = () => finish(() => reject(signal?.reason))
    const waitForSign = () =>
      setTimeout(() => finish(() => reject(new Error('worker-timeout'))), longestSilence)
    let timer = waitForSign()
    signal?.addEventListener('abort', cancel)
    worker.onmessage = ({ data }: MessageEvent<PdfWorkerAnswer | PdfWorkerProgress>) => {
      if ('progress' in data) {
        clearTimeout(timer)
        if (!isFinished) timer = waitForSign()
        onProgress?.(data.progress)
      } else if (data.success) finish(() => resolve(data.blob), true)
      else finish(() => reject(new Error(data.error || 'Unknown worker error')))
    }
    worker.onerror = (event) => finish(() => reject(event))
    try {
      worker.postMessage(request)
    } catch (error) {
      finish(() => reject(error)) // something in the data cannot be copied
    }
  })
}

const generatePdfOnMainThread = async (request: PdfRequest): Promise<Blob> =>
  (await loadPdfMaker()).makePdf(request)

/** The worker's code on the page. The built application has it once, in the worker's file. */
async function loadPdfMaker(): Promise<PdfMaker> {
  if (import.meta.env.DEV) return (await import('./pdfMaker')).pdfMaker
  await import(/* @vite-ignore */ workerUrl)
  const { pdfMaker } = globalThis as { pdfMaker?: PdfMaker }
  if (!pdfMaker) throw new Error('The PDF generator could not be loaded')
  return pdfMaker
}
