import { type CardFolder, openCardFolder } from './cardFolder'
import { changesLater } from './changesLater'
import { CopyStopped, mapCopyError, problemOf } from './copyFailures'
import type { CopyState } from './copyState'
import type { CopyStop } from './copyTypes'
import { foldPath, listRelativeFilePaths } from './enumerateFiles'
import type { CardFile, CopyStage } from './journal'

interface DriveOptions {
  state: CopyState
  /** The card's folder; null where nothing is copied. */
  source: FileSystemDirectoryHandle | null
  /** Folders of drives by their `root`; those that this device doesn't know are missing. */
  handles: ReadonlyMap<string, FileSystemDirectoryHandle>
  /** Folded paths that were on each drive before the copy began, as far as an earlier start has noted them. */
  present: Readonly<Record<string, readonly string[]>>
  signal: AbortSignal
}

const stopOf: Partial<Record<ReturnType<typeof mapCopyError>['code'], CopyStop>> = {
  not_found: 'drive-gone',
  no_permission: 'no-permission',
  drive_full: 'drive-full',
}

const startsWith = (path: readonly string[], start: readonly string[]) =>
  start.every((name, index) => foldPath(path[index] ?? '') === foldPath(name))

export type CopyDrives = ReturnType<typeof createCopyDrives>

/** The drives of a copy that take part, as long as they do. */
export function createCopyDrives({ state, source, handles, present: noted, signal }: DriveOptions) {
  const { folder: names, destinations } = state.job
  const open = new Map<string, CardFolder>()
  const present = new Map<string, ReadonlySet<string>>()

  function stop(root: string, reason: CopyStop) {
    state.setDrive(root, { stop: reason, status: 'failed' })
    open.delete(root)
  }

  /** Runs before any folder is made: it could be made on the card. */
  async function refuseSamePlaces() {
    const drives = destinations.flatMap(({ root }) => handles.get(root) ?? [])
    if (!source) return
    for (const [index, drive] of drives.entries()) {
      const place = await drive.resolve(source)
      const meets = place && (startsWith(names, place) || startsWith(place, names))
      if (meets || (await source.resolve(drive))) throw new CopyStopped('same-place')
      for (const other of drives.slice(index + 1)) {
        if (await drive.isSameEntry(other)) throw new CopyStopped('same-place')
      }
    }
  }

  async function openOne(root: string, folders: readonly string[]) {
    const handle = handles.get(root)
    if (!handle) return stop(root, 'drive-gone')
    const hasFiles = state.drives().some((drive) => drive.root === root && drive.copied)
    try {
      // An unmounted drive can leave an empty folder on the computer's own disk: never begin anew there.
      const folder = await openCardFolder(handle, names, { create: !hasFiles })
      const there = noted[root] ?? [...(await listRelativeFilePaths(folder.directory, signal))].map(foldPath)
      present.set(root, new Set(there))
      for (const path of folders) await folder.makeFolder(path)
      open.set(root, folder)
      state.setDrive(root, { stop: null })
    } catch (error) {
      signal.throwIfAborted()
      stop(root, stopOf[mapCopyError(error).code] ?? 'drive-locked')
    }
  }

  return {
    /** Drives that failed since are left out. */
    open: open as ReadonlyMap<string, CardFolder>,
    present: () => Object.fromEntries([...present].map(([root, paths]) => [root, [...paths]])),
    openOne,
    async openAll(folders: readonly string[]) {
      await refuseSamePlaces()
      // Whoever has taken a finished drive away can still fill the other one.
      for (const { root, status } of state.drives()) {
        if (status !== 'completed') await openOne(root, folders)
      }
    },

    /** What is to be done on a drive for a file that it hasn't taken yet. A twin differs from another in case alone. */
    async look(root: string, file: CardFile, isTwin: boolean): Promise<'write' | CopyStage> {
      const folder = open.get(root)
      const there = await folder?.find(file.path)
      if (!folder || !there) return 'write'
      const { size } = await there.getFile()
      const isOwn = !isTwin && !present.get(root)?.has(foldPath(file.path))
      // A page that was closed while it copied leaves an empty file, also to the copy that begins anew. One that is empty
      // on the card as well is only known by what a killed browser has left beside it.
      const isHalf = !size && !isTwin && (file.size > 0 || (await folder.isHalfWritten(file.path)))
      if (isHalf || (isOwn && state.stageOf(root, file) === 'differs')) {
        await folder.remove(file.path)
        return 'write'
      }
      // An earlier copy of the card has gone on with its hash lists there: they are newer than those on the card.
      if (changesLater(file.path)) return 'equal'
      if (size !== file.size) return 'exists'
      return isOwn ? 'copied' : 'found'
    },

    /** One file that a drive refuses is a problem of that file; a drive that is full or gone takes no other either. */
    async settle(root: string, file: CardFile, error: unknown) {
      const folder = open.get(root)
      if (!folder) return
      const { code } = mapCopyError(error)
      if (code === 'drive_full') stop(root, 'drive-full')
      else if (!(await folder.isThere())) stop(root, 'drive-gone')
      else if (code === 'no_permission') stop(root, 'no-permission')
      else state.setStage(root, file, problemOf(code))
    },
  }
}
