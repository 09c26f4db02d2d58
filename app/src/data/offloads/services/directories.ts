import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { dataManagementDb } from './dataManagementDb'

/** Keeps a folder that somebody picked; answers the id by which records name it. A known one keeps its id. */
export async function keepDirectory(handle: FileSystemDirectoryHandle): Promise<string> {
  const database = await dataManagementDb.open()
  for (const known of await database.getAll('directories'))
    if (await handle.isSameEntry(known.handle)) return known.id
  const id = generateId()
  await database.put('directories', { id, handle, keptAt: nowIso() })
  return id
}

/** Undefined on another device than the one where it was picked. */
export const findDirectory = async (id: string): Promise<FileSystemDirectoryHandle | undefined> =>
  (await (await dataManagementDb.open()).get('directories', id))?.handle

/** Lets an id stand for another folder, as when a drive comes back under another name. */
export async function replaceDirectory(id: string, handle: FileSystemDirectoryHandle): Promise<void> {
  await (await dataManagementDb.open()).put('directories', { id, handle, keptAt: nowIso() })
}

export async function forgetDirectory(id: string): Promise<void> {
  await (await dataManagementDb.open()).delete('directories', id)
}

type Permitted = FileSystemDirectoryHandle & {
  queryPermission?(options: { mode: 'read' | 'readwrite' }): Promise<PermissionState>
  requestPermission?(options: { mode: 'read' | 'readwrite' }): Promise<PermissionState>
}

/** After a reload the browser may want to ask again: it does so only right after a click. */
export async function permitDirectory(
  handle: FileSystemDirectoryHandle,
  mode: 'read' | 'readwrite',
): Promise<boolean> {
  const asked: Permitted = handle
  const state = (await asked.queryPermission?.({ mode })) ?? 'granted'
  return state === 'granted' || (await asked.requestPermission?.({ mode })) === 'granted'
}
