/*
 * Takes up a copy from the journal and has its files read back again, drive by drive and without
 * the card. Unless it is to happen now, each drive must first be seen to go and come back. The
 * files' stages are then set back to "copied", which is what makes `finishDrive` read them again.
 */
import { pause } from '@/shared/utils/pause'
import { openCardFolder } from './cardFolder'
import { changesLater } from './changesLater'
import { createCopyDrives } from './copyDrives'
import { CopyStopped } from './copyFailures'
import { createCopyState } from './copyState'
import type { CopyJob, CopyOptions, CopyProgress } from './copyTypes'
import { finishDrive, settleStatus } from './finishCopy'
import type { CopyStage } from './journal'
import { type CopyWorld, withProgress } from './withProgress'

const askMs = 1_000

/** What a worn cable made unreadable may be whole, and somebody may have put a damaged file right. */
const readAgain = new Set<CopyStage | undefined>(['equal', 'differs', 'missing'])

/** Reads all copies back once more. What the computer still has in memory is forgotten when a drive is unplugged. */
export async function rereadCopy(
  job: CopyJob,
  world: CopyWorld,
  when: NonNullable<CopyOptions['rereads']>,
): Promise<CopyProgress> {
  const { signal, journal, proceed } = world
  const known = await journal.read(job.id)
  const state = createCopyState(job, known?.copy.startedAt)

  // Any failure counts as unplugged, so a drive that can't be asked just keeps `until` waiting.
  const isPlugged = (handle: FileSystemDirectoryHandle) =>
    openCardFolder(handle, job.folder, { create: false }).then(
      (folder) => folder.isThere(),
      () => false,
    )
  async function until(isMet: () => Promise<boolean>) {
    while (!(await isMet())) {
      signal.throwIfAborted()
      await pause(askMs)
    }
  }
  async function awaitDrive(root: string) {
    const handle = world.drives.get(root)
    state.setDrive(root, { status: 'verifying' })
    if (!handle || when === 'now') return
    state.setDrive(root, { awaits: 'unplug', wasUnplugged: false })
    // The order matters: a drive that is still plugged in would pass the second wait at once,
    // without ever having been away.
    await until(async () => !(await isPlugged(handle)))
    state.setDrive(root, { awaits: 'plug' })
    await until(() => isPlugged(handle))
    state.setDrive(root, { awaits: null, wasUnplugged: true })
  }

  if (known) state.takeUp(known)
  return withProgress(state, world, async (note) => {
    if (!known) throw new CopyStopped('failed')
    state.set({ status: 'verifying' })
    // Each drive waits for itself, so one that is back is read while another is still awaited.
    await Promise.all(
      job.destinations.map(async ({ root }) => {
        await awaitDrive(root)
        // Nothing is copied here, so there is no source.
        const drives = createCopyDrives({
          state,
          source: null,
          signal,
          handles: world.drives,
          present: known.copy.present,
        })
        await drives.openOne(root, [])
        // Must come before `finishDrive`, since `readBack` only takes files that are "copied" or
        // "found". Those at "exists" stay as they are.
        for (const file of state.files) {
          if (readAgain.has(state.stageOf(root, file)) && !changesLater(file.path))
            state.setStage(root, file, 'copied')
        }
        // A drive that didn't open is passed over, and `settleStatus` still counts its status.
        if (drives.open.has(root)) await finishDrive(root, { state, drives, signal, proceed, note })
      }),
    )
    settleStatus(state)
  })
}
