import { reportError } from '@/shared/services/logger'
import { getFormattingLocale } from '@/shared/utils/numberFormat'
import type { ReportProgress } from '../pdfTool'
import type { ProcessorOutput } from '../toolOutput'

export interface PdfToolRequest {
  /** The tool's `operation`, else its slug. */
  operation: string
  files: readonly File[]
  options: Readonly<Record<string, unknown>>
  /** How the person reads numbers and dates: a worker knows only the browser's language. */
  locale?: string
}

export type PdfToolReply =
  | { type: 'progress'; progress: number; message: string }
  | { type: 'done'; result: ProcessorOutput }
  | { type: 'error'; error: string }

/** The page sets it to true to cancel. */
export interface CancelReference {
  readonly current: boolean
}

const openWorker = () => new Worker(new URL('./pdfTools.worker.ts', import.meta.url), { type: 'module' })

/** A worker that has fetched all that a tool needs, for the next job. */
let ready: { operation: string; worker: Worker } | undefined

/** Makes the first file quick, while somebody still looks for it. Answers how to give the memory back. */
export function preparePdfWorker(operation: string): () => void {
  ready?.worker.terminate()
  try {
    const worker = openWorker()
    worker.postMessage({ prepare: operation })
    ready = { operation, worker }
  } catch {
    ready = undefined // The job itself tells.
  }
  const own = ready
  return () => {
    if (!own || ready !== own) return
    own.worker.terminate()
    ready = undefined
  }
}

function takeWorker(operation: string): Worker {
  if (ready?.operation !== operation) return openWorker()
  const { worker } = ready
  ready = undefined
  return worker
}

/** One worker for one job: it ends with it, and gives its memory back. Never rejects. */
export function runPdfWorkerOperation(
  { operation, files, options }: PdfToolRequest,
  progress?: ReportProgress,
  cancel?: CancelReference,
): Promise<ProcessorOutput | { success: false; error: string }> {
  return new Promise((resolve) => {
    let worker: Worker
    try {
      worker = takeWorker(operation)
    } catch (error) {
      reportError({ message: 'Failed to create PDF worker', error, source: 'pdfToolsWorkerClient' })
      resolve({
        success: false,
        error: 'Browser environment does not support Web Workers for this operation.',
      })
      return
    }
    const finish = (result: ProcessorOutput | { success: false; error: string }) => {
      clearInterval(timer)
      worker.terminate()
      resolve(result)
    }
    const timer = setInterval(() => {
      if (cancel?.current) finish({ success: false, error: 'Cancelled.' })
    }, 250)
    worker.onmessage = ({ data }: MessageEvent<PdfToolReply>) => {
      if (data.type === 'progress') progress?.(data.progress, data.message)
      else finish(data.type === 'done' ? data.result : { success: false, error: data.error })
    }
    worker.onerror = ({ message }) => finish({ success: false, error: message || 'PDF Worker crashed' })
    worker.postMessage({
      operation,
      files,
      options,
      locale: getFormattingLocale(),
    } satisfies PdfToolRequest)
  })
}
