import { nowIso } from '@/shared/utils/plain'
import type { CopyDrives } from './copyDrives'
import { CopyStopped } from './copyFailures'
import { copyFile } from './copyFile'
import type { CopyState } from './copyState'
import { foldPath } from './enumerateFiles'
import { sourceReaders } from './fileHashes'
import { isReadable, openFolders } from './folders'
import { inLanes } from './inLanes'
import type { CardFile } from './journal'

export interface CopyStep {
  state: CopyState
  drives: CopyDrives
  signal: AbortSignal
  /** Resolves at once, unless somebody has paused. */
  proceed(): Promise<void>
  /** Keeps for the next start how far the files have come. */
  note(path: string): Promise<void>
}

const isDone = (stage: string | undefined) => stage === 'equal' || stage === 'copied' || stage === 'found'

/** Copies what the drives lack, to all of them in one reading. */
export async function copyFiles(
  files: readonly CardFile[],
  source: FileSystemDirectoryHandle,
  step: CopyStep,
) {
  const { state, drives, signal, proceed, note } = step
  const readers = sourceReaders()
  const card = openFolders(source, { create: false })

  /** The drives that need the file, after a look at what is there. */
  async function findTakers(file: CardFile, isTwin: boolean): Promise<string[]> {
    const open = [...drives.open.keys()].filter((root) => !isDone(state.stageOf(root, file)))
    const takers = open.map(async (root) => {
      try {
        const next = await drives.look(root, file, isTwin)
        if (next === 'write') return [root]
        state.setStage(root, file, next)
      } catch (error) {
        await drives.settle(root, file, error)
      }
      return []
    })
    return (await Promise.all(takers)).flat()
  }

  async function copyOne(file: CardFile, isTwin: boolean) {
    await proceed()
    signal.throwIfAborted()
    const takers = await findTakers(file, isTwin)
    // A file that was there before is compared with the card's hash.
    const isThere = [...drives.open.keys()].some((root) => isDone(state.stageOf(root, file)))
    if (!takers.length && (!isThere || state.records.get(file.path)?.xxh64)) return
    const targets = takers.flatMap((root) => {
      const folder = drives.open.get(root)
      return folder ? { root, folder } : []
    })
    const parts = new Map<string, number>()
    const onWritten = (root: string, size: number) => {
      parts.set(root, (parts.get(root) ?? 0) + size)
      state.addPart(root, size)
    }
    try {
      const content = await (await card.openFile(file.path)).getFile()
      if (content.size !== file.size) throw new CopyStopped('other-card')
      const { failures, ...hashes } = await copyFile(content, file.path, targets, readers, {
        signal,
        proceed,
        onWritten,
        onRead: (size) => state.addWritten(0, size),
      })
      state.setHashes(file, { ...hashes, hashedAt: nowIso() })
      for (const { root } of targets) {
        if (failures.has(root)) await drives.settle(root, file, failures.get(root))
        else state.setStage(root, file, 'copied')
      }
      state.addWritten(1, 0)
    } catch (error) {
      signal.throwIfAborted()
      if (error instanceof CopyStopped) throw error
      if (!(await isReadable(source))) throw new CopyStopped('card-gone', error)
      for (const { root } of targets) state.setStage(root, file, 'unreadable')
    } finally {
      for (const [root, size] of parts) state.addPart(root, -size)
    }
    await note(file.path)
  }

  const seen = new Set<string>()
  const twins = new Set(files.filter(({ path }) => seen.size === seen.add(foldPath(path)).size))
  await inLanes(
    files.filter((file) => !twins.has(file)),
    (file) => copyOne(file, false),
  )
  // Twins have one name on most drives: what stands there is the other one's.
  for (const file of twins) await copyOne(file, true)
  // Drives refuse a file for a moment, and only a second failure tells a full one from a slow one.
  const isRefused = (file: CardFile) =>
    [...drives.open.keys()].some((root) => state.stageOf(root, file) === 'not-written')
  for (const file of files.filter(isRefused)) await copyOne(file, twins.has(file))
}
