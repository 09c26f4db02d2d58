import { vi } from 'vitest'

type Send = (message: { data: unknown }) => unknown

const scope: { onmessage?: Send; postMessage?: (data: unknown) => void } = {}

// Loading the generator with its fonts takes longest. Here it counts as importing, and for no test's time limit.
vi.stubGlobal('self', scope)
await import('@/data/pdf/worker/pdf.worker')
await (await import('@/data/pdf/pdfGenerator')).loadPdfGenerator()
vi.unstubAllGlobals()

class PdfWorker {
  onmessage?: Send
  postMessage(request: unknown) {
    scope.postMessage = (data) => this.onmessage?.({ data })
    scope.onmessage?.({ data: structuredClone(request) })
  }
  terminate() {}
}

/** Runs the real worker's code on the test's own thread, with messages copied as between threads. */
export function stubPdfWorker() {
  vi.spyOn(console, 'info').mockImplementation(() => {})
  vi.stubGlobal('Worker', PdfWorker)
}
