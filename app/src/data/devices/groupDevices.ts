import { compareNames } from '@/shared/utils/compareNames'
import type { LibraryItem } from '@/types'
import { deviceValue } from './deviceValue'
import { categoryInName, classifyGearCategory, GEAR_CATEGORIES, type GearCategory } from './gearTaxonomy'

export interface DeviceGroup<Device = LibraryItem> {
  category: GearCategory
  devices: Device[]
}

const slugs = new WeakMap<LibraryItem, string>()

/** The category under which a device is listed; found out once for each device. */
export function gearCategoryOf(device: LibraryItem): string {
  let slug = slugs.get(device)
  if (!slug) {
    // Library items keep their kind among the attributes.
    slug = classifyGearCategory({ ...device, type: deviceValue(device, 'type') })
    slugs.set(device, slug)
  }
  return slug
}

const categories = new Map(GEAR_CATEGORIES.map((category) => [category.slug, category]))

/**
 * The category of something that people own: the one that they chose, else that of its device, else the one that its
 * name speaks of; "" where nobody knows one.
 */
export function ownGearCategory(
  chosen: string | null | undefined,
  device: LibraryItem | undefined,
  name: string,
): string {
  if (chosen && categories.has(chosen)) return chosen
  return (device ? gearCategoryOf(device) : categoryInName(name)) ?? ''
}

/**
 * Devices by category, in the order of departments and categories; within one they keep theirs. Of ranked devices the
 * category of the best comes first.
 */
export function groupDevices<Device extends LibraryItem>(
  devices: readonly Device[],
  { isRanked = false } = {},
): DeviceGroup<Device>[] {
  const groups = new Map<string, Device[]>()
  for (const device of devices) {
    const slug = gearCategoryOf(device)
    const group = groups.get(slug)
    if (group) group.push(device)
    else groups.set(slug, [device])
  }
  return [...(isRanked ? groups : categories).keys()].flatMap((slug) => {
    const category = categories.get(slug)
    const found = groups.get(slug)
    return category && found ? [{ category, devices: found }] : []
  })
}

const compare = (a: LibraryItem, b: LibraryItem) => compareNames(a.name ?? '', b.name ?? '')
const sorted = { asc: new WeakMap<object, unknown>(), desc: new WeakMap<object, unknown>() }

/** The devices by name; sorted once, as long lists are shown again and again. */
export function byDeviceName<Device extends LibraryItem>(
  devices: readonly Device[],
  order: 'asc' | 'desc' = 'asc',
): readonly Device[] {
  let list = sorted[order].get(devices) as readonly Device[] | undefined
  if (!list) {
    list = devices.toSorted(order === 'asc' ? compare : (a, b) => compare(b, a))
    sorted[order].set(devices, list)
  }
  return list
}
