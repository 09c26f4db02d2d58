/*
 * Bundles the favourite ids, the check, the toggle and the lookup of a catalogue id by name into
 * one memoised object.
 */
import { useMemo } from 'react'
import { toggleFavoriteDevice } from '@/core/devices'
import { findCatalogDeviceId } from '@/data/devices'
import { useDeviceContext } from '@/shared/contexts/appContexts'

/**
 * One shared array: a new one on each render would defeat the memo below.
 */
const none: readonly string[] = []

/** The user's favourite devices, as `FavoriteStar` takes them. */
export function useFavoriteDevices() {
  const { deviceCatalog, deviceLibrary } = useDeviceContext()
  const favoriteIds = deviceLibrary.favoriteIds ?? none
  return useMemo(
    () => ({
      favoriteIds,
      isFavorite: (idOrName: string) => favoriteIds.includes(idOrName),
      onToggle: toggleFavoriteDevice,
      resolveId: (name: string) => findCatalogDeviceId(deviceCatalog, name),
    }),
    [favoriteIds, deviceCatalog],
  )
}
