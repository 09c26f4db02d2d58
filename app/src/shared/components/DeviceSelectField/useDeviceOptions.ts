import { useMemo } from 'react'
import {
  buildCatalogOptions,
  type DeviceOption,
  deviceNumber,
  deviceTable,
  formatWatts,
} from '@/data/devices'
import { useDeviceContext } from '@/shared/contexts/appContexts'

export interface DeviceChoice extends DeviceOption {
  /** Quiet text behind the name: what the device draws, or what a battery holds. */
  detail?: string
  /** Other names by which the device is found. */
  keywords?: string
}

/**
 * The devices of one or more tables of the catalogue, favourites first: "monitors", "fiz.motors". Several
 * tables are parted by blanks.
 */
export function useDeviceOptions(tables: string): DeviceChoice[] {
  const { deviceCatalog, deviceLibrary } = useDeviceContext()
  const { favoriteIds } = deviceLibrary
  return useMemo(() => {
    const table = Object.assign({}, ...tables.split(' ').map((path) => deviceTable(deviceCatalog, path)))
    return buildCatalogOptions(table, favoriteIds).map((option) => {
      const device = table[option.value]
      const watts = deviceNumber(device, 'powerDrawWatts')
      const capacity = deviceNumber(device, 'capacity')
      return {
        ...option,
        detail: capacity ? `${capacity} Wh` : watts === undefined ? undefined : `${formatWatts(watts)} W`,
        keywords: [device.brand, ...(Array.isArray(device.aliases) ? device.aliases : [])].join(' '),
      }
    })
  }, [tables, deviceCatalog, favoriteIds])
}
