import { useDeferredValue, useMemo, useState } from 'react'
import { useAppState } from '@/core/state'
import { GEAR_CATEGORIES } from '@/data/devices'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { deviceSearchOf, useLibraryDevices, useOwnedDevices } from '@/shared/hooks/device/useLibraryDevices'
import type { LibraryItem } from '@/types'
import {
  browseRows,
  departmentOf,
  deviceOfOwnedGear,
  type PickerFilter,
  plainRows,
  unitsOwned,
} from './pickerRows'

const departments = new Map(GEAR_CATEGORIES.map(({ slug, department }) => [slug, department]))

export interface PickedDevice {
  /** Of the library's device; of the record of own gear that the library does not know. */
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
  const [query, setQuery] = useState('')
  const [filter, setFilter] = useState<PickerFilter>('all')
  const [chosen, setChosen] = useState<ReadonlyMap<string, { device: LibraryItem; quantity: number }>>(
    new Map(),
  )
  const settledQuery = useDeferredValue(query)

  const marks = useMemo(() => {
    const favorites = new Set(favoriteIds)
    return {
      isOwned: (device: LibraryItem) => unitsOwned(owned, device) > 0,
      isFavorite: (device: LibraryItem) => favorites.has(device.id),
    }
  }, [owned, favoriteIds])
  const devices = useMemo(
    () => (owned.others.length ? [...owned.others.map(deviceOfOwnedGear), ...library] : library),
    [owned, library],
  )

  // What is chosen changes only the list of the chosen.
  const chosenShown = filter === 'chosen' ? chosen : null
  const rows = useMemo(() => {
    const fits = (device: LibraryItem) => {
      if (filter === 'all') return true
      if (filter === 'owned') return marks.isOwned(device)
      if (filter === 'favorites') return marks.isFavorite(device)
      return departmentOf(device, departments) === filter
    }
    if (chosenShown) return plainRows([...chosenShown.values()].map(({ device }) => device))
    if (!settledQuery.trim()) {
      if (filter === 'all') return browseRows(devices, marks)
      return browseRows(devices.filter(fits), marks)
    }
    const preference = (device: LibraryItem) =>
      (marks.isOwned(device) ? 2 : 0) + (marks.isFavorite(device) ? 1 : 0)
    return plainRows(deviceSearchOf(devices).find(settledQuery, preference).filter(fits))
  }, [devices, marks, filter, settledQuery, chosenShown])

  const setQuantity = (device: LibraryItem, quantity: number) =>
    setChosen((before) => {
      const next = new Map(before)
      if (quantity > 0) next.set(device.id, { device, quantity })
      else next.delete(device.id)
      return next
    })

  return {
    isLoading: isLoading && library.length === 0,
    query,
    /** Searches the whole library again when only the chosen were shown. */
    setQuery: (text: string) => {
      setQuery(text)
      if (filter === 'chosen') setFilter('all')
    },
    filter,
    setFilter,
    rows,
    chosen,
    setQuantity,
    toggle: (device: LibraryItem) => setQuantity(device, chosen.has(device.id) ? 0 : 1),
    isFavorite: marks.isFavorite,
    unitsOwned: (device: LibraryItem) => unitsOwned(owned, device),
    toPicked: (device: LibraryItem, quantity = 1): PickedDevice => {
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

export type Picker = ReturnType<typeof usePicker>
