import { CopyStopped } from '../copy/copyFailures'
import type { CopyProvider } from '../copy/copyTypes'
import { findDirectory, permitDirectory } from './directories'
import { openCopyWorker } from './openCopyWorker'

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
    const { jobs, proxy, finish } = await openCopyWorker()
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
    const { jobs, proxy, finish } = await openCopyWorker()
    return finish(jobs.survey(source, proxy(onProgress)))
  },
}
