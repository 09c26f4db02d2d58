import { changesLater } from './changesLater'
import { eachFile, foldPath } from './enumerateFiles'
import { openSubfolder } from './folders'
import { readCard } from './readCard'

/** The sizes of what lies in a folder, by folded paths. */
async function sizesIn(folder: FileSystemDirectoryHandle, signal: AbortSignal): Promise<Map<string, number>> {
  const sizes = new Map<string, number>()
  await eachFile(
    folder,
    async (found) => {
      const lasting = found.filter(({ path }) => !changesLater(path))
      const files = await Promise.all(lasting.map(({ handle }) => handle.getFile()))
      for (const [index, { size }] of files.entries()) sizes.set(foldPath(lasting[index]?.path ?? ''), size)
    },
    signal,
  )
  return sizes
}

interface FreeFolderOptions {
  sourceDir: FileSystemDirectoryHandle
  drives: readonly FileSystemDirectoryHandle[]
  /** Where the card would go on each drive. */
  wanted: readonly string[]
  signal: AbortSignal
}

/**
 * The folder of a card, or the next one beside it in which no other card lies on any drive. A second unit copies by an
 * account of its own, and a camera whose counter was set back gives a label again: nobody could tell their files apart.
 */
export async function findFreeFolder({
  sourceDir,
  drives,
  wanted,
  signal,
}: FreeFolderOptions): Promise<readonly string[]> {
  let card: ReadonlyMap<string, number> | null = null

  /** Most of what lies there isn't on the card. What people put beside its files doesn't count for much. */
  async function isTakenOn(drive: FileSystemDirectoryHandle, path: readonly string[]): Promise<boolean> {
    const folder = await openSubfolder(drive, path.join('/'))
    const there = folder && (await sizesIn(folder, signal))
    if (!there?.size) return false
    card ??= new Map(
      (await readCard(sourceDir, signal)).files.map((file) => [foldPath(file.path), file.size]),
    )
    let balance = 0
    for (const [file, size] of there) balance += card.get(file) === size ? size : -size
    return balance < 0
  }
  async function isTaken(path: readonly string[]): Promise<boolean> {
    for (const drive of drives) {
      const isTakenHere = await isTakenOn(drive, path).catch(() => {
        signal.throwIfAborted()
        return false // The collisions name a drive that can't be read.
      })
      if (isTakenHere) return true
    }
    return false
  }

  let free = wanted
  for (let count = 2; await isTaken(free); count++)
    free = [...wanted.slice(0, -1), `${wanted.at(-1)}_${count}`]
  return free
}
