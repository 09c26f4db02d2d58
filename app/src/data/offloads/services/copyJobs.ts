/*
 * Does the work of a copy worker: it copies a card, measures one, looks for collisions at the
 * destinations or verifies a folder. These jobs pass on the signal of one abort controller, so
 * cancel reaches each of them, while only a copy looks at the gate that pause closes and resume
 * opens. A copy first takes a lock of its own and then the one that all copies share, before
 * runCopy or rereadCopy starts.
 */
import { reportWarn } from '@/shared/services/logger'
import { storageNames } from '@/shared/services/storageNames'
import { createCopyState } from '../copy/copyState'
import type { CardSurvey, CollisionReport, CopyJob, CopyOptions, CopyProgress } from '../copy/copyTypes'
import { findDestinationCollisions } from '../copy/findDestinationCollisions'
import { findFreeFolder } from '../copy/findFreeFolder'
import { readCard } from '../copy/readCard'
import { rereadCopy } from '../copy/rereadCopy'
import { runCopy } from '../copy/runCopy'
import { verifyFolder } from '../verify/verifyFolder'
import type { VerifyReport } from '../verify/verifyReport'
import { copyJournal, findCopiesOf } from './copyJournal'

// Each worker does one of these jobs and ends: so whatever it is told to pause or cancel is that one.

export interface CopyHandles {
  /** The card's folder; null where this device doesn't know it. */
  source: FileSystemDirectoryHandle | null
  drives: ReadonlyMap<string, FileSystemDirectoryHandle>
}

const abort = new AbortController()
let gate: { opened: Promise<void>; open: () => void } | null = null

export function pause(): void {
  let open = () => {}
  const opened = new Promise<void>((resolve) => {
    open = resolve
  })
  // A second pause keeps the first gate: a copy may already wait for its promise, and a new one in
  // its place would leave that copy waiting for good.
  gate ??= { opened, open }
}

export function resume(): void {
  gate?.open()
  gate = null
}

export function cancel(): void {
  abort.abort()
  // A paused copy waits at the gate, so it has to be let through to notice the signal, which is
  // aborted by then.
  resume()
}

/** One card after the other on this device, and each in one window. */
export async function copy(
  job: CopyJob,
  handles: CopyHandles,
  onProgress: (progress: CopyProgress) => void,
  { rereads }: CopyOptions,
): Promise<CopyProgress> {
  const { signal } = abort
  const waiting = createCopyState(job)
  const world = {
    ...handles,
    journal: copyJournal,
    signal,
    onProgress,
    isPaused: () => gate !== null,
    proceed: async () => gate?.opened,
  }
  const run = () => (rereads ? rereadCopy(job, world, rereads) : runCopy(job, world))
  const ownLock = storageNames.copyLock + job.id
  // With ifAvailable nobody waits for this lock: own is null when the same job already runs, in
  // another window for example.
  return navigator.locks.request(ownLock, { ifAvailable: true }, async (own) => {
    if (!own) waiting.set({ status: 'failed', stop: 'elsewhere' })
    onProgress(waiting.snapshot())
    if (!own) return waiting.snapshot()
    try {
      // The signal ends only the wait for this lock; once it is granted, run has to watch the
      // signal itself.
      return await navigator.locks.request(storageNames.copyLock, { signal }, run)
    } catch (error) {
      if (!signal.aborted) throw error
      waiting.set({ status: 'cancelled' })
      return waiting.snapshot()
    }
  })
}

export async function survey(
  source: FileSystemDirectoryHandle,
  onProgress: (survey: CardSurvey) => void,
): Promise<CardSurvey> {
  const { files } = await readCard(source, abort.signal, onProgress)
  const counted = { files: files.length, bytes: files.reduce((sum, { size }) => sum + size, 0) }
  try {
    return { ...counted, earlierCopies: await findCopiesOf(files) }
  } catch (error) {
    reportWarn({ message: 'Earlier copies could not be compared', error, source: 'copyJobs' })
    return counted // The size of the card has to do.
  }
}

export async function findCollisions(
  options: Omit<Parameters<typeof findDestinationCollisions>[0], 'signal' | 'subfolderName'> & {
    folder: readonly string[]
  },
): Promise<CollisionReport> {
  const { sourceDir, destinations, folder: wanted } = options
  const { signal } = abort
  // A destination without a handle drops out here, as flatMap flattens the empty array away.
  const drives = destinations.flatMap(({ handle }) => handle ?? [])
  const folder = await findFreeFolder({ sourceDir, drives, wanted, signal })
  const subfolderName = folder.join('/')
  const report = await findDestinationCollisions({ sourceDir, destinations, subfolderName, signal })
  // Compares the arrays themselves, not the names in them: the report gets a folder only where
  // findFreeFolder answered with another array than the wanted one.
  return folder === wanted ? report : { ...report, folder }
}

export const verify = (
  folder: FileSystemDirectoryHandle,
  onProgress: (report: VerifyReport) => void,
): Promise<VerifyReport> => verifyFolder(folder, { signal: abort.signal, onProgress })
