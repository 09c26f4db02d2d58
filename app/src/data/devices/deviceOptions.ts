import { compareNames } from '@/shared/utils/compareNames'
import { isRecord } from '@/shared/utils/plain'
import type { CatalogDevice } from '@/types'
import { isReservedName } from './deviceCategories'

export interface DeviceOption {
  /** The device's name in the catalogue, as packages store it. */
  value: string
  label: string
  isFavorite: boolean
}

type Table = Readonly<Record<string, unknown>> | null | undefined

const byFavoriteThenName = (a: DeviceOption, b: DeviceOption) =>
  Number(b.isFavorite) - Number(a.isFavorite) || compareNames(a.label, b.label)

function toOption(
  value: string,
  device: CatalogDevice | undefined,
  favorites: readonly string[],
): DeviceOption {
  const isFavorite = favorites.includes(value) || (!!device?.id && favorites.includes(device.id))
  const name = device?.name || value
  return { value, label: isFavorite ? `★ ${name}` : name, isFavorite }
}

/** The devices of one table of the catalogue, favourites first. Gears of lens motors are no devices. */
export function buildCatalogOptions(table: Table, favorites: readonly string[] = []): DeviceOption[] {
  return Object.entries(table ?? {})
    .flatMap(([key, device]) => {
      if (!isRecord(device) || isReservedName(key)) return []
      const name = String(device.name || key)
      if (name === 'None' || isReservedName(name) || /motor gear/i.test(name)) return []
      return [toOption(key, device, favorites)]
    })
    .sort(byFavoriteThenName)
}
