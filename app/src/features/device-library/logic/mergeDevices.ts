import { remapDeviceLibraryItemId } from '@/data/devices'
import type { Category, LibraryItem, OpenRecord, Project } from '@/types'
import { scoreDeviceDuplicate } from './scoreDeviceDuplicate'

const mostCandidates = 20

/** The devices that may be the same thing, the most likely first. */
export function findDuplicates(
  device: LibraryItem,
  devices: readonly LibraryItem[],
  search: (text: string) => readonly LibraryItem[],
): LibraryItem[] {
  // Most own devices are written a little differently than in the catalogue, or with a word more at either end.
  const words = device.name.split(/\s+/)
  const texts = words.flatMap((_, count) => [
    words.slice(0, words.length - count).join(' '),
    words.slice(count).join(' '),
  ])
  let similar: readonly LibraryItem[] = []
  for (const text of texts) {
    similar = search(text).filter(({ id }) => id !== device.id)
    if (similar.length) break
  }
  const likeness = new Map(
    similar.slice(0, mostCandidates).map(({ id }, place) => [id, 6 * (1 - place / mostCandidates)]),
  )
  return devices
    .filter(({ id }) => id !== device.id)
    .map((other) => ({
      other,
      score: scoreDeviceDuplicate(device, other) + (likeness.get(other.id) ?? 0),
      isAlike: likeness.has(other.id) || other.name.toLowerCase() === device.name.toLowerCase(),
    }))
    .filter(({ isAlike }) => isAlike)
    .sort((a, b) => b.score - a.score)
    .slice(0, mostCandidates)
    .map(({ other }) => other)
}

function remapLists(lists: unknown, fromId: string, toId: string): { lists: unknown; count: number } {
  if (!Array.isArray(lists)) return { lists, count: 0 }
  let count = 0
  const remapped = lists.map((list: Category) => {
    const result = remapDeviceLibraryItemId(list.items, fromId, toId)
    count += result.count
    return result.count > 0 ? { ...list, items: result.items } : list
  })
  return { lists: count > 0 ? remapped : lists, count }
}

/** The project with every row of one device pointing to the other; the same project when it has none. */
export function remapProject(project: Project, fromId: string, toId: string): Project {
  const changes: OpenRecord = {}
  for (const field of ['categories', 'temporaryGear'] as const) {
    const { lists, count } = remapLists(project[field], fromId, toId)
    if (count > 0) changes[field] = lists
  }
  const older = remapDeviceLibraryItemId(project.gearList, fromId, toId)
  if (older.count > 0) changes.gearList = older.items
  return Object.keys(changes).length > 0 ? { ...project, ...changes } : project
}
