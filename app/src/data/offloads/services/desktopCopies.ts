/*
 * Lets the desktop shell do the copying, and translates between the ids of records and the paths
 * of the shell. Each root of a job becomes a path before the shell gets it, and a root without one
 * stops the work with 'drive-gone'. What the shell reports goes the other way: progress and the
 * final result get the roots of the job back.
 */
import { getDesktopCopyBridge } from '@/data/desktopShell'
import { CopyStopped } from '../copy/copyFailures'
import type { CopyProgress, CopyProvider, PlannedCopy } from '../copy/copyTypes'
import { findPlace } from './directories'

const isPath = (root: string) => /^(\/|[a-z]:|\\\\)/i.test(root)

/** The path of a place; undefined for what the browser alone has a handle for. */
export const pathOf = async (root: string): Promise<string | undefined> =>
  isPath(root) ? root : (await findPlace(root))?.path

async function needPath(root: string): Promise<string> {
  const path = await pathOf(root)
  if (!path) throw new CopyStopped('drive-gone')
  return path
}

async function withPaths<Job extends PlannedCopy>(job: Job): Promise<Job> {
  const sourceRoot = await needPath(job.sourceRoot)
  const destinations = await Promise.all(
    job.destinations.map(async (drive) => ({ ...drive, root: await needPath(drive.root) })),
  )
  // Equal paths fall together in the set. With a card at /a and two drives both at /b it holds 2
  // paths for 2 destinations, and 2 <= 2 stops the copy; three different paths would pass.
  const paths = new Set([sourceRoot, ...destinations.map(({ root }) => root)])
  if (paths.size <= destinations.length) throw new CopyStopped('same-place')
  return { ...job, sourceRoot, destinations }
}

const shell = () => getDesktopCopyBridge() as Omit<CopyProvider, 'findCollisions'> & Partial<CopyProvider>

/** The desktop shell copies. It names cards and drives by their paths, records by their ids. */
export const desktopCopies: CopyProvider = {
  async start(job, onProgress, options) {
    const named = await withPaths(job)
    // withPaths keeps the order of the destinations, so the index of a path leads to the root in
    // the job; a path that belongs to no destination stays as it is.
    const idOf = (path: string) =>
      job.destinations[named.destinations.findIndex(({ root }) => root === path)]?.root ?? path
    const withIds = (progress: CopyProgress): CopyProgress => ({
      ...progress,
      drives: progress.drives.map((drive) => ({ ...drive, root: idOf(drive.root) })),
      problems: progress.problems.map((problem) => ({ ...problem, drive: idOf(problem.drive) })),
    })
    const copy = await shell().start(named, (progress) => onProgress(withIds(progress)), options)
    return { ...copy, ended: copy.ended.then(withIds) }
  },
  survey: async (sourceRoot, onProgress) => shell().survey(await needPath(sourceRoot), onProgress),
  findCollisions: async (planned, signal) =>
    (await shell().findCollisions?.(await withPaths(planned), signal)) ?? null,
}
