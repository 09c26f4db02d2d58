import { putCustomDevices, removeCustomDevices, toggleFavoriteDevice } from '@/core/devices'
import { updateProject } from '@/core/projects'
import { getAppState, getCollection, setCollection } from '@/core/state'
import { remapDeviceLibraryItemId } from '@/data/devices'
import type { LibraryItem, OwnedGearItem } from '@/types'
import { remapProject } from '../logic/mergeDevices'

// Nobody edited the projects: they keep their place among the recent ones.
const quietly = { skipHistory: true, keepLastEdited: true }

/** Lets everything that stands for an own device stand for another, and removes it. Answers how to undo that. */
export function mergeDevice(device: LibraryItem, target: LibraryItem): () => void {
  const { projects, deviceLibrary } = getAppState()
  const changed = projects.flatMap((before) => {
    const after = updateProject(before.id, (project) => remapProject(project, device.id, target.id), quietly)
    return after && after !== before ? [{ before, after }] : []
  })
  const ownedBefore = getCollection<OwnedGearItem>('ownedGear')
  setCollection('ownedGear', remapDeviceLibraryItemId(ownedBefore, device.id, target.id).items)
  const ownedAfter = getCollection<OwnedGearItem>('ownedGear')
  const favorites = deviceLibrary.favoriteIds ?? []
  const movesStar = favorites.includes(device.id) && !favorites.includes(target.id)
  if (movesStar) toggleFavoriteDevice(target.id)
  removeCustomDevices([device.id])

  return () => {
    putCustomDevices([device])
    if (movesStar) toggleFavoriteDevice(target.id)
    // What was edited since keeps the edit, and the new device.
    for (const { before, after } of changed)
      updateProject(before.id, (project) => (project === after ? before : project), quietly)
    setCollection<OwnedGearItem>('ownedGear', (records) => (records === ownedAfter ? ownedBefore : records))
  }
}
