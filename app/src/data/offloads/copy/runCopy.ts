/*
 * Takes a copy from reading the card to the final status, whether it is new or goes on from the
 * journal. The card is read first, then the drives are opened and the journal is begun, and only
 * after that are files copied. Reading back starts when `copyFiles` is through, for all open
 * drives at the same time.
 */
import { createCopyDrives } from './copyDrives'
import { CopyStopped } from './copyFailures'
import { copyFiles } from './copyFiles'
import { createCopyState } from './copyState'
import type { CopyJob, CopyProgress } from './copyTypes'
import { finishDrive, settleStatus } from './finishCopy'
import type { CopyJournal } from './journal'
import { isSameCard, readCard } from './readCard'
import { type CopyWorld, withProgress } from './withProgress'

async function readSource(known: CopyJournal | undefined, { source, signal }: CopyWorld) {
  if (!source) throw new CopyStopped('card-gone')
  const card = await readCard(source, signal)
  if (!card.files.length) throw new CopyStopped('no-files')
  // Going on with another card would mix its files with the records of the first.
  if (known && !isSameCard(known.files, card.files)) throw new CopyStopped('other-card')
  return { ...card, source }
}

/** Copies a card, reads all copies back, and writes the hash lists. What is on a drive already isn't copied again. */
export async function runCopy(job: CopyJob, world: CopyWorld): Promise<CopyProgress> {
  const { signal, journal, proceed } = world
  const known = await journal.read(job.id)
  const state = createCopyState(job, known?.copy.startedAt)
  // First, so that a start that fails at once leaves the journal as it is.
  if (known) state.takeUp(known)
  return withProgress(state, world, async (note) => {
    const { files, folders, source } = await readSource(known?.copy, world)
    if (!known) state.setFiles(files)
    state.set({ status: 'copying' })
    const present = known?.copy.present ?? {}
    const drives = createCopyDrives({ state, source, signal, present, handles: world.drives })
    await drives.openAll(folders)
    for (const root of drives.open.keys()) state.setDrive(root, { status: 'copying' })
    // Must come before `copyFiles`: the paths in `present` tell what was there before from what
    // this copy makes. Lists from this start replace older ones of the same drive, while a drive
    // that has none now keeps its old list.
    await journal.begin({
      id: job.id,
      job,
      files,
      startedAt: state.startedAt,
      progress: state.snapshot(),
      present: { ...present, ...drives.present() },
    })
    const step = { state, drives, signal, proceed, note }
    await copyFiles(files, source, step)
    state.set({ status: 'verifying' })
    // Drives that dropped out during copying are no longer among the open ones, and aren't read
    // back.
    await Promise.all([...drives.open.keys()].map((root) => finishDrive(root, step)))
    // Needs the final status of each drive, so it waits for all of them.
    settleStatus(state)
  })
}
