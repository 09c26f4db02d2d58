import { useCallback, useState } from 'react'
import { byDeviceName } from '@/data/devices'
import type { LibraryItem } from '@/types'

export type DeviceSortKey = 'name' | 'date' | 'category'

const timeOf = ({ dateAdded }: LibraryItem) => Date.parse(dateAdded ?? '') || 0

const comparisons: Record<Exclude<DeviceSortKey, 'name'>, (a: LibraryItem, b: LibraryItem) => number> = {
  date: (a, b) => timeOf(a) - timeOf(b),
  category: (a, b) => (a.category ?? '').localeCompare(b.category ?? ''),
}

/** The order of the library. Favourites come first, whatever it is. */
export function useDeviceSort(favoriteIds: ReadonlySet<string>) {
  const [{ sortBy, sortOrder }, setSorting] = useState({
    sortBy: 'name' as DeviceSortKey,
    sortOrder: 'asc' as 'asc' | 'desc',
  })
  const handleSortToggle = useCallback(
    (key: DeviceSortKey) =>
      setSorting((before) => ({
        sortBy: key,
        sortOrder: before.sortBy === key && before.sortOrder === 'asc' ? 'desc' : 'asc',
      })),
    [],
  )
  const sortDevices = useCallback(
    (devices: readonly LibraryItem[]): LibraryItem[] => {
      const direction = sortOrder === 'asc' ? 1 : -1
      const sorted =
        sortBy === 'name'
          ? byDeviceName(devices, sortOrder)
          : devices.toSorted((a, b) => comparisons[sortBy](a, b) * direction)
      const isFavorite = ({ id }: LibraryItem) => favoriteIds.has(id)
      if (favoriteIds.size === 0) return [...sorted]
      return [...sorted.filter(isFavorite), ...sorted.filter((device) => !isFavorite(device))]
    },
    [sortBy, sortOrder, favoriteIds],
  )
  return { sortBy, sortOrder, handleSortToggle, sortDevices }
}
