import { useMemo } from 'react'
import { deviceSearchOf } from '@/shared/hooks/device/useLibraryDevices'
import type { LibraryItem } from '@/types'
import { type DeviceView, filterDevices } from '../logic/filterDevices'

interface DeviceFilterOptions {
  devices: readonly LibraryItem[]
  query: string
  view: DeviceView
  favoriteIds: ReadonlySet<string>
  sortDevices: (devices: readonly LibraryItem[]) => LibraryItem[]
}

/** What is shown: in the order of the library, or of the search, which puts the best first. */
export function useDeviceFilter({ devices, query, view, favoriteIds, sortDevices }: DeviceFilterOptions) {
  const searchFilteredDevices = useMemo(
    () => (query.trim() ? deviceSearchOf(devices).find(query) : null),
    [devices, query],
  )
  const filteredDevices = useMemo(() => {
    const shown = filterDevices(searchFilteredDevices ?? devices, view, favoriteIds)
    return searchFilteredDevices ? shown : sortDevices(shown)
  }, [devices, searchFilteredDevices, view, favoriteIds, sortDevices])
  return { filteredDevices, searchFilteredDevices }
}
