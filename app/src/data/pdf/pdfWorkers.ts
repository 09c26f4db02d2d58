import { whenIdle } from '@/shared/utils/whenIdle'
import type { DocumentKind, PdfWorkerAnswer, PdfWorkerProgress, PdfWorkerWish } from './pdfDocument'
import workerUrl from './worker/pdf.worker?worker&url'

/** Workers that wait for the next document. Whoever made the list ends them. */
export type PdfWorkers = Worker[]

/** Ends workers, whatever they are at. */
export const endPdfWorkers = (workers: PdfWorkers): void => {
  for (const worker of workers.splice(0)) worker.terminate()
}

/** At most one waits for the next press of a button, as long as a page with such a button is open. */
const ready: PdfWorkers = []
let openPages = 0

const startWorker = () => new Worker(workerUrl, { type: 'module' })

function startReady(kind: DocumentKind | null = null): void {
  if (!openPages) return
  const wish: PdfWorkerWish = { prepare: kind }
  if (ready[0]) {
    ready[0].postMessage(wish)
    return
  }
  try {
    const worker = startWorker()
    // What can't be loaded yet is asked for again by the document itself.
    const giveUp = () => {
      const place = ready.indexOf(worker)
      if (place >= 0) endPdfWorkers(ready.splice(place, 1))
    }
    worker.onerror = giveUp
    worker.onmessage = ({ data }: MessageEvent<PdfWorkerAnswer | PdfWorkerProgress>) => {
      if ('success' in data) giveUp()
    }
    worker.postMessage(wish)
    ready.push(worker)
  } catch {
    // Without workers the page makes the document itself.
  }
}

/**
 * Has all loaded that a paper needs, of this kind above all, when somebody presses the button. Answers how to say that
 * the page is closed.
 */
export function preparePdfWorker(kind?: DocumentKind): () => void {
  openPages += 1
  whenIdle(() => startReady(kind))
  return () => {
    openPages -= 1
    if (!openPages) endPdfWorkers(ready)
  }
}

export const takePdfWorker = (workers?: PdfWorkers): Worker => workers?.pop() ?? ready.pop() ?? startWorker()

/** Takes a worker back after a document that went well. */
export function returnPdfWorker(worker: Worker, workers?: PdfWorkers): void {
  if (workers) workers.push(worker)
  else if (openPages && !ready.length) ready.push(worker)
  else worker.terminate()
}

/** Ends a worker after a document that failed or was cancelled. */
export function endPdfWorker(worker: Worker): void {
  worker.terminate()
  if (openPages) whenIdle(() => startReady())
}
