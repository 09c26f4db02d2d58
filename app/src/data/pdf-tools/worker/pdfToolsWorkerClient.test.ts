/*
 * Drives the client with a stubbed `Worker` whose `postMessage` answers at once through the
 * handlers that the client has set, and checks the resolved result and the single `terminate`.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { runPdfWorkerOperation } from './pdfToolsWorkerClient'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

const job = { operation: 'mergePDFs', files: [], options: {} }

function stubWorker(act: (worker: Worker) => void) {
  const terminate = vi.fn()
  class StubWorker {
    terminate = terminate
    /**
     * The client sets `onmessage` and `onerror` before it posts, so `act` may call them from
     * within this call.
     */
    postMessage() {
      act(this as unknown as Worker)
    }
  }
  vi.stubGlobal('Worker', StubWorker)
  return terminate
}
const reply = (data: object) => (worker: Worker) => worker.onmessage?.({ data } as MessageEvent)

it.each([
  ['what the job answers', reply({ type: 'done', result: { success: true } }), { success: true }],
  ['why it failed', reply({ type: 'error', error: 'Broken' }), { success: false, error: 'Broken' }],
  [
    'a crash',
    (worker: Worker) => worker.onerror?.({ message: '' } as ErrorEvent),
    { success: false, error: 'PDF Worker crashed' },
  ],
])('passes on %s and ends the worker', async (_, act, result) => {
  const terminate = stubWorker(act)
  expect(await runPdfWorkerOperation(job)).toEqual(result)
  expect(terminate).toHaveBeenCalledOnce()
})

it('ends a cancelled job within 250 ms', async () => {
  vi.useFakeTimers()
  const terminate = stubWorker(() => {})
  const running = runPdfWorkerOperation(job, undefined, { current: true })
  // One tick of the client's interval: the reference is true from the start, but nothing looks at
  // it before that.
  vi.advanceTimersByTime(250)
  expect(await running).toEqual({ success: false, error: 'Cancelled.' })
  expect(terminate).toHaveBeenCalledOnce()
})
