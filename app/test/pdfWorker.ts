import { vi } from 'vitest'

/** Runs the real worker's code on the test's own thread, with messages copied as between threads. */
export async function stubPdfWorker() {
  vi.spyOn(console, 'info').mockImplementation(() => {})
  const scope: { onmessage?: (event: { data: unknown }) => unknown; postMessage?: (data: unknown) => void } =
    {}
  vi.stubGlobal('self', scope)
  vi.resetModules()
  await import('@/data/pdf/worker/pdf.worker')
  class PdfWorker {
    onmessage?: (event: { data: unknown }) => void
    postMessage(request: unknown) {
      scope.postMessage = (data) => this.onmessage?.({ data })
      scope.onmessage?.({ data: structuredClone(request) })
    }
    terminate() {}
  }
  vi.stubGlobal('Worker', PdfWorker)
}
