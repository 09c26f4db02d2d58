import { catalogDeviceIdAt, deviceTable } from '@/data/devices'
import type { CatalogDevice, DeviceCatalog } from '@/types'

type Catalog = DeviceCatalog | null | undefined

const formatsOf = ({ supportedMedia }: CatalogDevice): string[] =>
  Array.isArray(supportedMedia) ? supportedMedia : []

/** "Angelbird 1TB", or "1TB" where the format names its maker. */
function brandCapacityOf({ name, brand = '' }: CatalogDevice, format: string): string | undefined {
  const capacity = /\d+(?:\.\d+)?\s?[TG]B\b/.exec(name ?? '')?.[0]
  return capacity && (format.startsWith(brand) ? capacity : `${brand} ${capacity}`)
}

/** The formats that cards and drives come in; those of the given camera stand first. */
export function mediaFormats(catalog: Catalog, cameraFormats: readonly string[] = []): string[] {
  const formats = Object.values(deviceTable(catalog, 'media')).flatMap(formatsOf)
  return [...new Set([...cameraFormats, ...formats])]
}

/** What a card or drive of a format is called beside it: its maker and capacity. */
export const mediaCapacities = (catalog: Catalog, format: string): string[] => [
  ...new Set(
    Object.values(deviceTable(catalog, 'media')).flatMap((device) =>
      formatsOf(device).includes(format) ? (brandCapacityOf(device, format) ?? []) : [],
    ),
  ),
]

/** The device that a row such as "Angelbird 1TB CFexpress Type B" stands for. */
export function mediaDeviceId(catalog: Catalog, rowName: string): string | null {
  for (const [key, device] of Object.entries(deviceTable(catalog, 'media'))) {
    if (
      key === rowName ||
      formatsOf(device).some((format) => `${brandCapacityOf(device, format)} ${format}` === rowName)
    )
      return catalogDeviceIdAt(catalog, ['media'], key)
  }
  return null
}
