import { deviceNumber, deviceTable, findDevice, typesIn } from '@/data/devices'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { trimmedText } from '@/shared/utils/shape'
import type { CatalogDevice, DeviceCatalog, DeviceTable } from '@/types'

export type Catalog = DeviceCatalog | null | undefined

/** The text that an alias stands for, whatever its case; anything else comes back as it is. */
export function resolveAlias<T>(value: T, aliases: unknown): T | string {
  const name = trimmedText(value)
  if (!name || !isRecord(aliases)) return value
  const exact = trimmedText(ownValue(aliases, name))
  if (exact) return exact
  const wanted = name.toLowerCase()
  for (const [alias, target] of Object.entries(aliases)) {
    if (alias.trim().toLowerCase() === wanted && trimmedText(target)) return trimmedText(target)
  }
  return value
}

const aliasMaps = new WeakMap<DeviceTable, Record<string, string>>()

function aliasesOf(table: DeviceTable): Record<string, string> {
  let aliases = aliasMaps.get(table)
  if (!aliases) {
    aliases = Object.fromEntries(
      Object.entries(table).flatMap(([name, device]) =>
        typesIn(device.aliases).map((alias) => [alias, name]),
      ),
    )
    aliasMaps.set(table, aliases)
  }
  return aliases
}

/** A device by its name or, where a list was written before a spelling was corrected, by an older one. */
export function lookUp(catalog: Catalog, path: string, name: unknown): CatalogDevice | undefined {
  const wanted = trimmedText(name)
  if (!wanted) return undefined
  return (
    findDevice(catalog, path, wanted) ??
    findDevice(catalog, path, resolveAlias(wanted, aliasesOf(deviceTable(catalog, path))))
  )
}

export function lookUpIn(
  catalog: Catalog,
  paths: readonly string[],
  name: unknown,
): CatalogDevice | undefined {
  for (const path of paths) {
    const device = lookUp(catalog, path, name)
    if (device) return device
  }
  return undefined
}

/** The devices behind names; those that the catalogue lacks are left out. */
export const lookUpAll = (
  catalog: Catalog,
  paths: readonly string[],
  names: readonly string[],
): CatalogDevice[] =>
  names
    .map((name) => lookUpIn(catalog, paths, name))
    .filter((device): device is CatalogDevice => device !== undefined)

/** Whether a device sends or receives pictures: a gear list has it beside the monitors. */
export const isTransmission = (catalog: Catalog, name: string): boolean =>
  / (tx|rx|transmitter|receiver)$/i.test(name) ||
  !!lookUpIn(catalog, ['video', 'iosVideo', 'wirelessReceivers'], name)

export const monitorTables = ['monitors', 'directorMonitors', 'videoAssist']

/** The screen's diagonal in inches; 0 when nobody knows it. */
export const screenSize = (device: unknown): number =>
  deviceNumber(device, 'screenSizeInches') ??
  deviceNumber(device, 'screenSize') ??
  deviceNumber(device, 'diagonal') ??
  0

export type MonitorSize = 'small' | 'large'
export const largestSmallMonitor = 10

export function monitorSizeCategory(device: unknown): MonitorSize | '' {
  const size = screenSize(device)
  if (!(size > 0)) return ''
  return size > largestSmallMonitor ? 'large' : 'small'
}

const mediaNames: readonly (readonly [RegExp, string])[] = [
  [/cfexpress.*\ba\b/, 'CFexpress Type A'],
  [/cfexpress/, 'CFexpress Type B'],
  [/cfast/, 'CFast 2.0'],
  [/micro ?sd/, 'microSD'],
  [/\bsd(hc|xc)?\b/, 'SD'],
  [/\bxqd\b/, 'XQD'],
  [/\bsxs\b/, 'SxS'],
  [/\baxs/, 'AXS Memory'],
  [/mini-?mag/, 'RED Mini-Mag'],
  [/compact drive/, 'Codex Compact Drive'],
  [/sxr/, 'SXR Capture Drive'],
]

/** The formats, as the catalogue writes them, that a description of recording media stands for. */
export function resolveMediaFormats(media: unknown): string[] {
  const name = trimmedText(media)
  if (!name) return []
  const format = mediaNames.find(([pattern]) => pattern.test(name.toLowerCase()))?.[1]
  return format && format !== name ? [name, format] : [name]
}
