import { gearCategoryOf, lensMountOf } from '@/data/devices'
import { diagramTypeOf, libraryIdOf } from '@/data/owned-gear'
import { comingItems, ownedIdOf } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { gearCategoryIn } from '@/shared/hooks/device/useListedGear'
import type { LibraryItem, Project } from '@/types'

/** An empty condition sheet for each lens, filter and monitor that is picked up. */
export function scratchSheetsOf(
  categories: Project['categories'] | undefined,
  register: readonly OwnedGearItem[],
  devices: ReadonlyMap<string, LibraryItem>,
) {
  const gear = new Map(register.map((item) => [item.id, item]))
  return comingItems(categories).flatMap((item) => {
    const own = gear.get(ownedIdOf(item) ?? '')
    const ownDevice = devices.get((own && libraryIdOf(own)) ?? '')
    const device = ownDevice ?? devices.get(libraryIdOf(item) ?? '')
    // What was typed into a list becomes a device of the library, which knows less of own gear than its record.
    const category = (own && gearCategoryIn(own, ownDevice)) || (device && gearCategoryOf(device)) || ''
    const diagram = category === 'filters' ? 'monitor' : diagramTypeOf(category)
    if (!diagram) return []
    const sheet = { name: item.name, diagram, mount: (device && lensMountOf(device)) ?? '' }
    return Array.from({ length: Math.max(1, Math.floor(item.quantity) || 1) }, () => sheet)
  })
}
