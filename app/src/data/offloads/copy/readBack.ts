import { mapCopyError } from './copyFailures'
import type { CopyStep } from './copyFiles'
import { copyReaders } from './fileHashes'
import { inLanes } from './inLanes'
import type { CardFile } from './journal'

const partBytes = 64 << 20

/** Reads the copies on one drive and compares them with what the card held. */
export async function readBack(root: string, { state, drives, signal, proceed, note }: CopyStep) {
  const readers = copyReaders()

  async function digestOf(file: CardFile): Promise<string | null> {
    const handle = await drives.open.get(root)?.find(file.path)
    if (!handle) return null
    const content = await handle.getFile()
    const reader = await readers.open()
    try {
      for (let start = 0; start < content.size; start += partBytes) {
        await proceed()
        signal.throwIfAborted()
        const part = content.size > partBytes ? content.slice(start, start + partBytes) : content
        await reader.read(part, signal)
        state.addRead(root, 0, part.size)
      }
      return reader.digests()[0] ?? null
    } finally {
      reader.close()
    }
  }

  async function compare(file: CardFile) {
    await proceed()
    signal.throwIfAborted()
    if (!drives.open.has(root)) return
    try {
      const digest = await digestOf(file)
      const isEqual = digest !== null && digest === state.records.get(file.path)?.xxh64
      const wasThere = state.stageOf(root, file) === 'found'
      state.setStage(
        root,
        file,
        isEqual ? 'equal' : digest === null ? 'missing' : wasThere ? 'exists' : 'differs',
      )
      state.addRead(root, 1, 0)
    } catch (error) {
      signal.throwIfAborted()
      if (mapCopyError(error).code === 'unreadable') state.setStage(root, file, 'differs')
      else await drives.settle(root, file, error)
    }
    await note(file.path)
  }

  const waiting = state.files.filter((file) => ['copied', 'found'].includes(state.stageOf(root, file) ?? ''))
  await inLanes(waiting, compare)
}
