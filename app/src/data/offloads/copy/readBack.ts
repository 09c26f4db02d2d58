/*
 * Hashes the files of one drive again and sets the stage of each by comparing its digest with the
 * recorded one. Several files are under way at once, and they share the state and one set of
 * hashers that are used again.
 */
import { mapCopyError } from './copyFailures'
import type { CopyStep } from './copyFiles'
import { copyReaders } from './fileHashes'
import { hashFileHandle } from './hashFileHandle'
import { inLanes } from './inLanes'
import type { CardFile } from './journal'

/** Reads the copies on one drive and compares them with what the card held. */
export async function readBack(root: string, { state, drives, signal, proceed, note }: CopyStep) {
  const readers = copyReaders()

  async function compare(file: CardFile) {
    await proceed()
    signal.throwIfAborted()
    // The drive may have been dropped while this file waited for its lane.
    if (!drives.open.has(root)) return
    let part = 0
    const onRead = (size: number) => {
      part += size
      state.addReadPart(root, size)
      state.addRead(root, 0, size)
    }
    try {
      const handle = await drives.open.get(root)?.find(file.path)
      const [digest] = handle ? await hashFileHandle(handle, readers, { signal, proceed, onRead }) : []
      // Without the first check, a file that is missing and has no record either would pass as
      // equal.
      const isEqual = digest !== undefined && digest === state.records.get(file.path)?.xxh64
      const wasThere = state.stageOf(root, file) === 'found'
      state.setStage(root, file, isEqual ? 'equal' : !digest ? 'missing' : wasThere ? 'exists' : 'differs')
      state.addRead(root, 1, 0)
    } catch (error) {
      signal.throwIfAborted()
      // One unreadable file counts as differing and the drive goes on; other errors are left to
      // `settle`.
      if (mapCopyError(error).code === 'unreadable') state.setStage(root, file, 'differs')
      else await drives.settle(root, file, error)
    } finally {
      // Takes back what this file added, whether it was read to its end or not.
      state.addReadPart(root, -part)
    }
    await note(file.path)
  }

  const waiting = state.files.filter((file) => ['copied', 'found'].includes(state.stageOf(root, file) ?? ''))
  // A file of 32 MiB or more takes all 16 lanes, so it is read alone.
  await inLanes(waiting, compare, { bigAtOnce: 1 })
}
