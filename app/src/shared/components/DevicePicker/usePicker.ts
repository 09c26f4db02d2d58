/*
 * Joins the device library, owned gear and favourites with the picker's filter, search and
 * selection, and derives the rows to show. The marks and the device list are memoised first,
 * because the rows are built from both. What somebody picks leaves through `toPicked`, which turns
 * a device back into the plain record that callers get.
 */
import { useMemo } from 'react'
import { useAppState } from '@/core/state'
import { gearCategoryOf, gearDepartments } from '@/data/devices'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { deviceSearchOf, useLibraryDevices, useOwnedDevices } from '@/shared/hooks/device/useLibraryDevices'
import type { LibraryItem } from '@/types'
import { usePicked } from '../PickerDialog'
import { browseRows, deviceOfOwnedGear, type PickerFilter, plainRows, unitsOwned } from './pickerRows'

export interface PickedDevice {
  /** Id of the library's device, or of own gear that the library does not know. */
  id: string
  name: string
  /** "" for own gear that the library does not know. */
  device_library_item_id: string
  quantity: number
  device?: LibraryItem
  ownedGear?: OwnedGearItem
}

/** What the picker shows, and what was chosen in it. */
export function usePicker() {
  const { devices: library, isLoading } = useLibraryDevices()
  const owned = useOwnedDevices(library)
  const favoriteIds = useAppState(({ deviceLibrary }) => deviceLibrary.favoriteIds)
  const picked = usePicked<LibraryItem, PickerFilter>()
  const { filter, chosen, settledQuery } = picked

  const marks = useMemo(() => {
    const favorites = new Set(favoriteIds)
    return {
      isOwned: (device: LibraryItem) => unitsOwned(owned, device) > 0,
      isFavorite: (device: LibraryItem) => favorites.has(device.id),
    }
  }, [owned, favoriteIds])
  // Without such gear the library array itself is passed on, so no copy is made.
  const devices = useMemo(
    () => (owned.others.length ? [...owned.others.map(deviceOfOwnedGear), ...library] : library),
    [owned, library],
  )

  // What is chosen changes only the list of the chosen.
  const chosenShown = filter === 'chosen' ? chosen : null
  // The list of the chosen goes first and ignores the search. Without a search the rows stand
  // under headers; with one they form a flat list.
  const rows = useMemo(() => {
    const fits = (device: LibraryItem) => {
      if (filter === 'all' || filter === 'chosen') return true
      if (filter === 'owned') return marks.isOwned(device)
      if (filter === 'favorites') return marks.isFavorite(device)
      return gearDepartments.get(gearCategoryOf(device)) === filter
    }
    if (chosenShown) return plainRows([...chosenShown.values()].map(({ entry }) => entry))
    if (!settledQuery) {
      if (filter === 'all') return browseRows(devices, marks)
      return browseRows(devices.filter(fits), marks)
    }
    // Own gear outweighs a favourite: a device that is both gets 3, owned only 2, favourite only
    // 1, neither 0.
    const preference = (device: LibraryItem) =>
      (marks.isOwned(device) ? 2 : 0) + (marks.isFavorite(device) ? 1 : 0)
    // The filter runs after the search, so it drops hits but keeps the order of those that stay.
    return plainRows(deviceSearchOf(devices).find(settledQuery, preference).filter(fits))
  }, [devices, marks, filter, settledQuery, chosenShown])

  // Once the library holds a device, loading it again no longer counts as loading, and the list
  // stays in view.
  return {
    isLoading: isLoading && library.length === 0,
    picked,
    rows,
    isFavorite: marks.isFavorite,
    unitsOwned: (device: LibraryItem) => unitsOwned(owned, device),
    toPicked: (device: LibraryItem, quantity = 1): PickedDevice => {
      // Own gear unknown to the library carries its record. With record id `r1` its row is
      // `owned-r1`, but it is picked as `r1`, without the prefix.
      const record = device.ownedGear as OwnedGearItem | undefined
      return {
        id: record?.id ?? device.id,
        name: device.name,
        device_library_item_id: record ? '' : device.id,
        quantity,
        ...(record ? { ownedGear: record } : { device, ownedGear: owned.byDevice.get(device.id)?.record }),
      }
    },
  }
}
