/*
 * Lets a worker copy a card, count what is on it, or look for taken names. The folders are found
 * by their ids and permitted here before the worker opens, and callbacks reach it through `proxy`.
 * The promise of the result goes through `finish`. A copy ends with whichever comes first, the
 * worker's own answer or the giving up that a cancel sets off.
 */
import { CopyStopped } from '../copy/copyFailures'
import type { CopyProgress, CopyProvider } from '../copy/copyTypes'
import { findDirectory, permitDirectory } from './directories'
import { openCopyWorker } from './openCopyWorker'

/** A folder that may be used. The browser asks for it right after a click only. */
async function open(id: string, mode: 'read' | 'readwrite') {
  const handle = await findDirectory(id)
  return handle && (await permitDirectory(handle, mode)) ? handle : null
}

/** A drive that no longer answers can keep a write from ever ending. Its half file goes when the copy goes on. */
const longestEndMs = 8_000

/** The browser copies by itself, in a worker. */
export const browserCopies: CopyProvider = {
  async start(job, onProgress, options = {}) {
    // Reading back needs no card, so the browser isn't asked for it.
    const source = options.rereads ? null : await open(job.sourceRoot, 'read')
    const drives = new Map<string, FileSystemDirectoryHandle>()
    for (const { root } of job.destinations) {
      const handle = await open(root, 'readwrite')
      // A drive that isn't found or permitted is left out, and the copy still starts with the
      // others.
      if (handle) drives.set(root, handle)
    }
    const { jobs, proxy, finish } = await openCopyWorker()
    let latest: CopyProgress | undefined
    let giveUp = () => {}
    const givenUp = new Promise<CopyProgress>((resolve) => {
      // The latest progress is read when the time is up. If none has come by then, this does
      // nothing and the worker's answer still decides.
      giveUp = () => latest && resolve({ ...latest, status: 'cancelled' })
    })
    const follow = proxy((progress: CopyProgress) => {
      latest = progress
      onProgress(progress)
    })
    return {
      pause: () => void jobs.pause(),
      resume: () => void jobs.resume(),
      cancel() {
        void jobs.cancel()
        // If the worker ends within the 8 seconds, the race is over and the late call changes
        // nothing.
        setTimeout(giveUp, longestEndMs)
      },
      ended: finish(Promise.race([jobs.copy(job, { source, drives }, follow, options), givenUp])),
    }
  },
  async survey(sourceRoot, onProgress = () => {}) {
    const source = await open(sourceRoot, 'read')
    if (!source) throw new CopyStopped('no-permission')
    const { jobs, proxy, finish } = await openCopyWorker()
    return finish(jobs.survey(source, proxy(onProgress)))
  },
  async findCollisions({ sourceRoot, folder, destinations }, signal) {
    const sourceDir = await open(sourceRoot, 'read')
    if (!sourceDir) throw new CopyStopped('no-permission')
    const drives = await Promise.all(
      destinations.map(async ({ root, label }) => ({ handle: await open(root, 'readwrite'), label })),
    )
    const { jobs, finish } = await openCopyWorker()
    const stopped = new Promise<never>((_resolve, reject) => {
      // A signal that is aborted already sends no further event, so it has to be looked at first.
      if (signal.aborted) reject(signal.reason)
      signal.addEventListener('abort', () => reject(signal.reason), { once: true })
    })
    const found = jobs.findCollisions({ sourceDir, destinations: drives, folder })
    return finish(Promise.race([found, stopped]))
  },
}
