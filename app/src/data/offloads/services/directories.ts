import { hasDesktopVolumes } from '@/data/desktopShell'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { dataManagementDb, type KeptDirectory } from './dataManagementDb'
import { desktopPlace, type Place } from './places'

const placeOf = ({ handle, volume }: KeptDirectory): Place | undefined =>
  volume ? desktopPlace(volume.path, volume.name) : handle

/** Lets an id stand for another folder, as when a drive comes back under another name. */
export async function replaceDirectory(id: string, place: Place): Promise<void> {
  const { path, name } = place
  const kept = path ? { volume: { path, name } } : { handle: place as FileSystemDirectoryHandle }
  await (await dataManagementDb.open()).put('directories', { id, ...kept, keptAt: nowIso() })
}

/** Keeps a folder that somebody picked; answers the id by which records name it. A known one keeps its id. */
export async function keepDirectory(place: Place): Promise<string> {
  for (const known of await (await dataManagementDb.open()).getAll('directories')) {
    if (Boolean(known.volume) === Boolean(place.path) && (await placeOf(known)?.isSameEntry(place)))
      return known.id
  }
  const id = generateId()
  await replaceDirectory(id, place)
  return id
}

/** What the browser has a handle for. Undefined on another device than the one where it was picked. */
export const findDirectory = async (id: string): Promise<FileSystemDirectoryHandle | undefined> =>
  (await (await dataManagementDb.open()).get('directories', id))?.handle

/** What can be copied from or to here. Where the desktop shell names the drives, only it copies to them. */
export async function findPlace(id: string): Promise<Place | undefined> {
  const known = await (await dataManagementDb.open()).get('directories', id)
  return known && Boolean(known.volume) === hasDesktopVolumes() ? placeOf(known) : undefined
}

type Permitted = Place & {
  queryPermission?(options: { mode: 'read' | 'readwrite' }): Promise<PermissionState>
  requestPermission?(options: { mode: 'read' | 'readwrite' }): Promise<PermissionState>
}

/** Asks for a folder again: after a reload the browser may want that, and does so only right after a click. */
export async function permitDirectory(place: Place, mode: 'read' | 'readwrite'): Promise<boolean> {
  const asked: Permitted = place
  const state = (await asked.queryPermission?.({ mode })) ?? 'granted'
  return state === 'granted' || (await asked.requestPermission?.({ mode })) === 'granted'
}
