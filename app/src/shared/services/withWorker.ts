import type { Remote } from 'comlink'

/**
 * Leaves work to a worker of its own, which ends with it and gives its memory back. Aborting ends it too; the promise
 * then rejects with the signal's reason.
 */
export async function withWorker<Jobs, Result>(
  start: () => Worker,
  use: (jobs: Remote<Jobs>) => Promise<Result>,
  signal?: AbortSignal,
): Promise<Result> {
  const { wrap } = await import('comlink')
  signal?.throwIfAborted()
  const worker = start()
  // One that does not start answers no call, so its failure has to end the waiting.
  const failed = new Promise<never>((_resolve, reject) => {
    worker.onerror = ({ message }) => reject(new Error(message || 'The worker could not start'))
    signal?.addEventListener('abort', () => reject(signal.reason), { once: true })
  })
  try {
    return await Promise.race([use(wrap<Jobs>(worker)), failed])
  } finally {
    worker.terminate()
  }
}
