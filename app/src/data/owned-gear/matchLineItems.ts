import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { LibraryItem } from '@/types'
import { isOwnedGearThere, libraryIdOf } from './ownedGear'

export interface LineItemMatch {
  /** The line's place on the receipt. */
  index: number
  name: string
  matchedOwnedGearId: string | null
  matchedBy: 'device' | 'name' | null
  candidateCount: number
  deviceLibraryItemId: string | null
}

/** "Q-1 Body" and "q1 body" are one name. */
const nameKey = (name: unknown) =>
  typeof name === 'string' ? name.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, '') : ''

/** The device of a name; one that is called so comes before those that are also known by it. */
function createResolver(devices: readonly LibraryItem[]) {
  const ids = new Map<string, string>()
  for (const names of [({ name }: LibraryItem) => [name], ({ aliases = [] }: LibraryItem) => aliases]) {
    for (const device of devices) {
      for (const name of names(device)) {
        const key = nameKey(name)
        if (key && !ids.has(key)) ids.set(key, device.id)
      }
    }
  }
  return (name: string) => ids.get(nameKey(name)) ?? null
}

/** Which own gear stands on a receipt: by its device, else by what its owner calls it. */
export function matchLineItemsToOwnedGear(
  lineItems: readonly { name?: unknown }[],
  ownedGear: readonly OwnedGearItem[],
  devices: readonly LibraryItem[],
): LineItemMatch[] {
  const present = ownedGear.filter(isOwnedGearThere)
  const deviceOf = createResolver(devices)
  return lineItems.map(({ name: given }, index) => {
    const name = typeof given === 'string' ? given.trim() : ''
    const key = nameKey(name)
    const deviceId = key ? deviceOf(name) : null
    const ofDevice = deviceId ? present.filter((item) => libraryIdOf(item) === deviceId) : []
    const ofName = key
      ? present.filter((item) => [item.label, item.name, item.model].some((text) => nameKey(text) === key))
      : []
    const found = ofDevice.length ? ofDevice : ofName
    return {
      index,
      name,
      deviceLibraryItemId: deviceId,
      candidateCount: found.length,
      matchedOwnedGearId: found[0]?.id ?? null,
      matchedBy: ofDevice.length ? 'device' : ofName.length ? 'name' : null,
    }
  })
}
