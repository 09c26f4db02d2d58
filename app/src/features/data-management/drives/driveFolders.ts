import type { Place } from '@/core/data-management'
import type { ResolvedFolder } from '@/data/folder-templates'

export interface DriveProbe {
  permissionState: PermissionState | 'unknown'
  isOnline: boolean
  /** The drive's folder is gone: unplugged, renamed or deleted. */
  needsRepick: boolean
}

type Queried = Place & {
  queryPermission?(options: { mode: 'read' | 'readwrite' }): Promise<PermissionState>
}

const nameOfError = (error: unknown) =>
  error instanceof Error || error instanceof DOMException ? error.name : ''
const goneErrors = ['NotFoundError', 'TypeMismatchError']

/** Whether a drive is there and can be read. Never throws. */
export async function probeDriveHandle(handle: Place | undefined): Promise<DriveProbe> {
  if (!handle) return { permissionState: 'unknown', isOnline: false, needsRepick: false }
  let permissionState: DriveProbe['permissionState'] = 'unknown'
  try {
    permissionState = (await (handle as Queried).queryPermission?.({ mode: 'readwrite' })) ?? 'granted'
    if (permissionState !== 'granted') return { permissionState, isOnline: false, needsRepick: false }
    await handle.entries().next()
    return { permissionState, isOnline: true, needsRepick: false }
  } catch (error) {
    return { permissionState, isOnline: false, needsRepick: goneErrors.includes(nameOfError(error)) }
  }
}

export type FolderOutcome = { handle: Place; status: 'existed' | 'created' } | { error: Error }

const asError = (error: unknown): Error => (error instanceof Error ? error : new Error(String(error)))
const isNotFound = ({ name, message }: Error) => name === 'NotFoundError' || /not ?found/i.test(message)

/** What stands on the drive is never changed. */
export async function getOrCreateDirectory(parent: Place, name: string): Promise<FolderOutcome> {
  try {
    return { handle: await parent.getDirectoryHandle(name), status: 'existed' }
  } catch (failure) {
    const error = asError(failure)
    if (!isNotFound(error)) return { error }
  }
  try {
    return { handle: await parent.getDirectoryHandle(name, { create: true }), status: 'created' }
  } catch (failure) {
    return { error: asError(failure) }
  }
}

/** The names from the drive's root down, as one text. */
export const folderKey = (path: readonly string[]): string => path.join('/')

export interface MadeFolder {
  path: readonly string[]
  outcome: FolderOutcome
}

/** Makes a day's folders, one after another. Below one that can't be made nothing is tried; the others go on. */
export async function createFolders(
  parent: Place,
  tree: readonly ResolvedFolder[],
  onMade: (made: MadeFolder) => void,
  signal?: AbortSignal,
  above: readonly string[] = [],
): Promise<void> {
  for (const { name, children = [] } of tree) {
    if (signal?.aborted) return
    const path = [...above, name]
    const outcome = await getOrCreateDirectory(parent, name)
    onMade({ path, outcome })
    if ('handle' in outcome) await createFolders(outcome.handle, children, onMade, signal, path)
  }
}

/** The folders that a drive doesn't have yet, by their keys. It throws when the drive can't be read. */
export async function findMissingFolders(
  parent: Place,
  tree: readonly ResolvedFolder[],
  above: readonly string[] = [],
): Promise<string[]> {
  const missing: string[] = []
  for (const folder of tree) {
    const path = [...above, folder.name]
    try {
      const handle = await parent.getDirectoryHandle(folder.name)
      missing.push(...(await findMissingFolders(handle, folder.children ?? [], path)))
    } catch (error) {
      if (!isNotFound(asError(error))) throw error
      missing.push(...keysOf([folder], above))
    }
  }
  return missing
}

/** All folders of a tree. */
export const keysOf = (tree: readonly ResolvedFolder[], above: readonly string[] = []): string[] =>
  tree.flatMap(({ name, children = [] }) => [
    folderKey([...above, name]),
    ...keysOf(children, [...above, name]),
  ])
