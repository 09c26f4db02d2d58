import { changesLater } from './changesLater'
import type { CollisionReport } from './copyTypes'
import { foldPath, listRelativeFilePaths } from './enumerateFiles'
import { isReadable, openFolders, openSubfolder } from './folders'
import { inLanes } from './inLanes'
import type { CardFile } from './journal'
import { readCard } from './readCard'

interface CollisionOptions {
  sourceDir: FileSystemDirectoryHandle
  destinations: readonly { handle: FileSystemDirectoryHandle | null; label: string }[]
  /** Where the card's files go on each drive: names joined by "/". */
  subfolderName: string
  signal: AbortSignal
}

const sampleSize = 5

/**
 * Which files of a card a drive won't take, since another one of that name and another size is there. It throws when it
 * is aborted or the card can't be read, and names the drives that can't: neither may pass for "no collisions".
 */
export async function findDestinationCollisions({
  sourceDir,
  destinations,
  subfolderName,
  signal,
}: CollisionOptions): Promise<CollisionReport> {
  const report: CollisionReport = { totalCollisions: 0, collisions: [], unreadable: [] }
  let card: readonly CardFile[] | null = null

  async function findOn(folder: FileSystemDirectoryHandle): Promise<string[]> {
    const names = new Set([...(await listRelativeFilePaths(folder, signal))].map(foldPath))
    if (!names.size) return []
    const { openFile } = openFolders(folder, { create: false })
    const colliding = new Set<string>()
    const alike = (card ?? []).filter(({ path }) => names.has(foldPath(path)) && !changesLater(path))
    await inLanes(alike, async ({ path, size }) => {
      signal.throwIfAborted()
      // Only the drive knows whether "a.mov" is "A.MOV" on it.
      const there = await openFile(path).then(
        async (handle) => (await handle.getFile()).size,
        (error: Error) => {
          if (error.name === 'NotFoundError') return size
          throw error
        },
      )
      // An empty one was left by a copy that broke off, and gives way.
      if (there && there !== size) colliding.add(path)
    })
    return alike.flatMap(({ path }) => (colliding.has(path) ? [path] : []))
  }

  for (const { handle, label } of destinations) {
    signal.throwIfAborted()
    try {
      if (!handle) throw new Error('This device does not know the drive')
      const folder = await openSubfolder(handle, subfolderName)
      if (!folder) continue
      card ??= (await readCard(sourceDir, signal)).files
      const paths = await findOn(folder)
      if (!paths.length) continue
      report.collisions.push({
        destinationLabel: label,
        count: paths.length,
        sample: paths.slice(0, sampleSize),
      })
      report.totalCollisions += paths.length
    } catch (error) {
      signal.throwIfAborted()
      if (!card && !(await isReadable(sourceDir))) throw error
      report.unreadable.push(label)
    }
  }
  return report
}
