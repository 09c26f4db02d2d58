import { useCallback, useState } from 'react'
import { byDeviceName } from '@/data/devices'
import type { LibraryItem } from '@/types'

export type DeviceSortKey = 'name' | 'date' | 'category' | 'own'

const timeOf = ({ dateAdded }: LibraryItem) => Date.parse(dateAdded ?? '') || 0

const comparisons: Record<'date' | 'category', (a: LibraryItem, b: LibraryItem) => number> = {
  date: (a, b) => timeOf(a) - timeOf(b),
  category: (a, b) => (a.category ?? '').localeCompare(b.category ?? ''),
}

/** The order of the library. Favourites come first, whatever it is; in their own view they may have one of their own. */
export function useDeviceSort(favoriteIds: ReadonlySet<string>, hasOwnOrder = false) {
  const [{ chosen, sortOrder }, setSorting] = useState({
    chosen: undefined as DeviceSortKey | undefined,
    sortOrder: 'asc' as 'asc' | 'desc',
  })
  const usual = hasOwnOrder ? 'own' : 'name'
  const sortBy = chosen === undefined || (chosen === 'own' && !hasOwnOrder) ? usual : chosen
  const handleSortToggle = useCallback(
    (key: DeviceSortKey) =>
      setSorting((before) => ({
        chosen: key,
        sortOrder: key !== 'own' && sortBy === key && before.sortOrder === 'asc' ? 'desc' : 'asc',
      })),
    [sortBy],
  )
  const sortDevices = useCallback(
    (devices: readonly LibraryItem[]): LibraryItem[] => {
      if (sortBy === 'own') {
        const places = new Map([...favoriteIds].map((id, place) => [id, place]))
        const placeOf = ({ id }: LibraryItem) => places.get(id) ?? places.size
        return devices.toSorted((a, b) => placeOf(a) - placeOf(b))
      }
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
