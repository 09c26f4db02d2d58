import type { Remote } from 'comlink'
import { CopyStopped } from '../copy/copyFailures'
import type { CopyProvider } from '../copy/copyTypes'
import { findDirectory, permitDirectory } from './directories'

type Jobs = typeof import('./copyJobs')

/** A worker of its own for each piece of work: ending it gives its memory back. */
async function openWorker() {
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

/** A folder that may be used. The browser asks for it right after a click only. */
async function open(id: string, mode: 'read' | 'readwrite') {
  const handle = await findDirectory(id)
  return handle && (await permitDirectory(handle, mode)) ? handle : null
}

/** The browser copies by itself, in a worker. */
export const browserCopies: CopyProvider = {
  async start(job, onProgress, options = {}) {
    const source = options.rereads ? null : await open(job.sourceRoot, 'read')
    const drives = new Map<string, FileSystemDirectoryHandle>()
    for (const { root } of job.destinations) {
      const handle = await open(root, 'readwrite')
      if (handle) drives.set(root, handle)
    }
    const { jobs, proxy, finish } = await openWorker()
    return {
      pause: () => void jobs.pause(),
      resume: () => void jobs.resume(),
      cancel: () => void jobs.cancel(),
      ended: finish(jobs.copy(job, { source, drives }, proxy(onProgress), options)),
    }
  },
  async survey(sourceRoot, onProgress = () => {}) {
    const source = await open(sourceRoot, 'read')
    if (!source) throw new CopyStopped('no-permission')
    const { jobs, proxy, finish } = await openWorker()
    return finish(jobs.survey(source, proxy(onProgress)))
  },
}
