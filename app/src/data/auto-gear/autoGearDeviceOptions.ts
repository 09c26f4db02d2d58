/*
 * Turns raw catalog tables into the sorted name lists and device lists from which rules and user
 * choices are filled. The builders for monitors, brand rigs, camera families and gimbals read
 * their tables through one filter that drops whatever is not a device, then pass names through one
 * helper that removes duplicates and sorts. Brand and family maps keep a group only if it has
 * something to offer. The lists of standard devices go another way: they look tables up in the
 * whole catalog and return devices instead of names. Nothing is cached, so each call reads the
 * tables again.
 */
import { deviceTable, deviceValue, typesIn } from '@/data/devices'
import { compareNames } from '@/shared/utils/compareNames'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { trimmedText } from '@/shared/utils/shape'
import type { CatalogDevice } from '@/types'
import { type Catalog, largestSmallMonitor, type MonitorSize, screenSize } from './deviceLookup'

/**
 * A table that is no record gives an empty list, so callers need no check of their own. The key
 * 'factoryId' is left out even if its value is a record.
 */
const entriesOf = (table: unknown): [string, CatalogDevice][] =>
  isRecord(table)
    ? Object.entries(table).filter(
        (entry): entry is [string, CatalogDevice] => entry[0] !== 'factoryId' && isRecord(entry[1]),
      )
    : []

const sorted = (names: Iterable<string>): string[] => [...new Set(names)].sort(compareNames)

/** The monitors of a size, or the fallback where the table has none. */
export function listMonitorsBySize(
  table: unknown,
  size: MonitorSize,
  fallback: readonly string[] = [],
): string[] {
  // A monitor without a positive screen size lands in neither list. One of exactly the limit
  // counts as small.
  const names = entriesOf(table).flatMap(([name, device]) => {
    const inches = screenSize(device)
    const isSmall = inches <= largestSmallMonitor
    return inches > 0 && isSmall === (size === 'small') ? [name] : []
  })
  return names.length ? sorted(names) : [...fallback]
}

/** Brands of all kinds of things: their parts do not belong together. */
const noRigBrands = new Set(['Generic'])

export interface BrandRig {
  /** Body rigs: who carries one of these ... */
  triggerValues: string[]
  /** ... wants these of the same brand. */
  itemValues: string[]
}

/**
 * A brand is kept only with at least one body rig and one other device, since either half alone
 * gives a rule nothing to test or nothing to add.
 */
export function buildBrandRigMap(table: unknown): Record<string, BrandRig> {
  const brands = new Map<string, BrandRig>()
  for (const [name, device] of entriesOf(table)) {
    const brand = trimmedText(device.brand)
    if (!brand || noRigBrands.has(brand)) continue
    const rig = brands.get(brand) ?? { triggerValues: [], itemValues: [] }
    brands.set(brand, rig)
    // Whatever is not typed 'body-rig' counts as an item, including devices without a type.
    rig[deviceValue(device, 'type') === 'body-rig' ? 'triggerValues' : 'itemValues'].push(name)
  }
  return Object.fromEntries(
    sorted(brands.keys()).flatMap((brand) => {
      const { triggerValues = [], itemValues = [] } = brands.get(brand) ?? {}
      return triggerValues.length && itemValues.length
        ? [[brand, { triggerValues: sorted(triggerValues), itemValues: sorted(itemValues) }]]
        : []
    }),
  )
}

/**
 * The trigger names are only those cameras of the family that at least one item fits, not the
 * whole family.
 */
export interface CameraFamily {
  triggerCameraNames: string[]
  items: string[]
}

const words = (name: string): string[] => name.toLowerCase().split(/\s+/).filter(Boolean)

/** The accessories that are made for the cameras of a family, which is the first word of their names. */
export function buildCameraFamilyAccessoryMap(
  accessories: unknown,
  cameras: unknown,
): Record<string, CameraFamily> {
  // Keyed by the first word in small letters, so spellings that differ in case share a family; the
  // label keeps the spelling met first.
  const families = new Map<string, { label: string; cameras: string[] }>()
  for (const [name] of entriesOf(cameras)) {
    const [label = ''] = name.trim().split(/\s+/)
    const family = families.get(label.toLowerCase()) ?? { label, cameras: [] }
    families.set(label.toLowerCase(), family)
    family.cameras.push(name)
  }
  const result: Record<string, CameraFamily> = {}
  for (const [key, family] of [...families].sort(([a], [b]) => a.localeCompare(b))) {
    const models = new Set(family.cameras.flatMap((name) => words(name).slice(1)))
    const triggers: string[] = []
    const items: string[] = []
    for (const [name, device] of entriesOf(accessories)) {
      // A device's own list of cameras decides. Its name is looked at only when that list is
      // empty, so a device that names other cameras is not pulled in by a similar name.
      const named = typesIn(deviceValue(device, 'compatibleCameras') ?? deviceValue(device, 'compatible'))
      let fitting = family.cameras.filter((camera) => named.includes(camera))
      const [first = '', ...others] = words(name)
      // With the camera "Acme One", the accessory "Acme One Cage" starts with "acme" and holds the
      // model word "one", so it fits every camera of the family. "Acme Strap" shares no model word
      // and is left out.
      if (!named.length && first.startsWith(key) && others.some((word) => models.has(word)))
        fitting = family.cameras
      if (!fitting.length) continue
      triggers.push(...fitting)
      items.push(name)
    }
    if (items.length) result[family.label] = { triggerCameraNames: sorted(triggers), items: sorted(items) }
  }
  return result
}

/**
 * Bodies are picked by brand and type, items by "osmo" as a whole word in any case. A body goes by
 * its name field, or by its table key where that is blank.
 */
export const listGimbalBodies = (items: unknown, bodies: unknown) => ({
  bodyNames: sorted(
    entriesOf(bodies)
      .filter(
        ([, device]) => device.brand === 'DJI' && deviceValue(device, 'type') !== 'Action Camera Accessory',
      )
      .map(([key, device]) => trimmedText(device.name) || key),
  ),
  itemNames: sorted(
    entriesOf(items)
      .map(([name]) => name)
      .filter((name) => /\bosmo\b/i.test(name)),
  ),
})

/**
 * In inches and inclusive; separate from the limit that listMonitorsBySize uses, so changing one
 * leaves the other as it is.
 */
const largestSmallChoice = 13

export interface DeviceOptionLists {
  batteries: CatalogDevice[]
  smallMonitors: CatalogDevice[]
  largeMonitors: CatalogDevice[]
  videoDevices: CatalogDevice[]
}

/** What can be chosen as the user's standard devices. */
export function buildDeviceOptionLists(catalog: Catalog): DeviceOptionLists {
  const devicesIn = (...tables: string[]) => {
    // On equal names the device of the table named first wins, so the order of the arguments
    // matters. Devices without a name field are skipped, even if their key would name them.
    const byName = new Map<string, CatalogDevice>()
    for (const table of tables) {
      for (const device of Object.values(deviceTable(catalog, table))) {
        const name = trimmedText(ownValue(device, 'name'))
        if (name && name !== 'None' && !byName.has(name)) byName.set(name, device)
      }
    }
    return [...byName].sort(([a], [b]) => compareNames(a, b)).map(([, device]) => device)
  }
  const monitors = devicesIn('monitors', 'directorMonitors')
  return {
    batteries: devicesIn('batteries'),
    smallMonitors: monitors.filter(
      (device) => screenSize(device) > 0 && screenSize(device) <= largestSmallChoice,
    ),
    largeMonitors: monitors.filter((device) => screenSize(device) > largestSmallChoice),
    videoDevices: devicesIn('video', 'iosVideo'),
  }
}
