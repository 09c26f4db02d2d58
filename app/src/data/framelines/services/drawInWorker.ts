import type { Remote } from 'comlink'

type Jobs = typeof import('./drawingJobs')

/** Draws large pictures while the page stays quick. The worker ends with its work, and gives its memory back. */
export async function drawInWorker<T>(draw: (jobs: Remote<Jobs> | Jobs) => Promise<T>): Promise<T> {
  if (typeof Worker === 'undefined' || typeof OffscreenCanvas === 'undefined')
    return draw(await import('./drawingJobs'))
  const { wrap } = await import('comlink')
  const worker = new Worker(new URL('./drawing.worker.ts', import.meta.url), { type: 'module' })
  const failed = new Promise<never>((_resolve, reject) => {
    worker.onerror = ({ message }) => reject(new Error(message || 'The drawing worker could not start'))
  })
  try {
    return await Promise.race([draw(wrap<Jobs>(worker)), failed])
  } finally {
    worker.terminate()
  }
}
