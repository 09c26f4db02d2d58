/*
 * Follows two workers through preparing, taking, returning and ending, with a fake Worker that
 * records its messages. The steps share the module's list and page count, so their order matters.
 */
import { expect, it, vi } from 'vitest'
import { preparePdfWorker, returnPdfWorker, takePdfWorker } from './pdfWorkers'

class FakeWorker {
  static started: FakeWorker[] = []
  isOver = false
  asked: unknown[] = []
  onmessage?: (message: { data: unknown }) => void
  constructor() {
    FakeWorker.started.push(this)
  }
  postMessage(message: unknown) {
    this.asked.push(message)
  }
  terminate() {
    this.isOver = true
  }
}

it('has one worker ready for the pages that are open, gives up one that could not load, and ends it with them', () => {
  vi.stubGlobal('Worker', FakeWorker)
  vi.stubGlobal('requestIdleCallback', (work: () => void) => work())
  const { started } = FakeWorker
  const closePages = [preparePdfWorker('quote'), preparePdfWorker()]
  expect(started.map(({ asked }) => asked)).toEqual([[{ prepare: 'quote' }, { prepare: null }]])

  const worker = takePdfWorker()
  expect(worker).toBe(started[0])
  returnPdfWorker(worker)
  // One of the two pages is still open, so the returned worker goes on waiting.
  closePages.pop()?.()
  expect(started[0]?.isOver).toBe(false)
  started[0]?.onmessage?.({ data: { success: false, error: 'offline' } })
  expect(started[0]?.isOver).toBe(true)

  const next = takePdfWorker()
  expect(next).toBe(started[1])
  // With the last page closed, a worker that comes back is ended instead of kept.
  closePages.pop()?.()
  returnPdfWorker(next)
  expect(started[1]?.isOver).toBe(true)
})
