import type { Remote } from 'comlink'

type Jobs = typeof import('./copyJobs')

/** A worker of its own for each piece of work: ending it gives its memory back. */
export async function openCopyWorker() {
  const { wrap, proxy } = await import('comlink')
  const worker = new Worker(new URL('./copy.worker.ts', import.meta.url), { type: 'module' })
  const failed = new Promise<never>((_resolve, reject) => {
    worker.onerror = (event) => reject(new Error(event.message || 'The worker that copies could not start'))
  })
  const jobs: Remote<Jobs> = wrap<Jobs>(worker)
  const finish = async <T>(work: Promise<T>): Promise<T> => {
    try {
      return await Promise.race([work, failed])
    } finally {
      worker.terminate()
    }
  }
  return { jobs, proxy, finish }
}
