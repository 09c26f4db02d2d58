import { useCallback, useMemo } from 'react'
import { toggleFavoriteDevice, useDeviceLibrary } from '@/core/devices'

interface StoppableEvent {
  stopPropagation: () => void
  preventDefault: () => void
}

/** The favourites among the devices. An event is kept from the row around the star. */
export function useDeviceFavorites() {
  const { favoriteIds, hasOwnOrder = false } = useDeviceLibrary()
  const ids = useMemo(() => new Set(Array.isArray(favoriteIds) ? favoriteIds : []), [favoriteIds])
  const toggleFavorite = useCallback((id: string, event?: StoppableEvent) => {
    event?.stopPropagation()
    event?.preventDefault()
    toggleFavoriteDevice(id)
  }, [])
  return { favoriteIds: ids, hasOwnOrder, isFavorite: (id: string) => ids.has(id), toggleFavorite }
}
