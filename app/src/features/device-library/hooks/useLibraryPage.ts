import { useCallback, useDeferredValue, useEffect, useMemo, useState } from 'react'
import { type DeviceGroup, groupDevices } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { useListPage } from '@/shared/components/ListPage'
import { deviceSearchOf, useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { whenIdle } from '@/shared/utils/whenIdle'
import type { LibraryItem } from '@/types'
import { shortLabel } from '../components/shortLabel'
import { columnsOf } from '../logic/deviceFacts'
import { type DeviceView, filterDevices, wholeLibrary } from '../logic/filterDevices'
import { factColumns } from './useDeviceColumns'
import { useDeviceFavorites } from './useDeviceFavorites'
import { useDeviceSort } from './useDeviceSort'

/** The library's devices with the filters, the order and the favourites that the page shows. */
export function useLibraryPage() {
  const { t } = useTranslation()
  const { devices, isLoading } = useLibraryDevices()
  const favorites = useDeviceFavorites()
  const { favoriteIds } = favorites
  const [view, setView] = useState<DeviceView>(wholeLibrary)
  // The categories answer at once; the list follows as soon as it can.
  const settledView = useDeferredValue(view)
  const sorting = useDeviceSort(favoriteIds, settledView.favoritesOnly && favorites.hasOwnOrder)
  const { sortBy, sortDevices } = sorting

  // The first keystroke finds its texts prepared.
  useEffect(() => whenIdle(() => deviceSearchOf(devices)), [devices])

  /** Heads a category, and names its columns: other devices, other figures. */
  const toGroup = useCallback(
    ({ category: { slug, label }, devices: entries }: DeviceGroup<LibraryItem>) => {
      const names = columnsOf(slug).map((name) => shortLabel(t, name))
      const cells = Object.fromEntries(factColumns.map((id, index) => [id, names[index]]))
      return { id: slug, title: t(`gearCategories.${slug}`, label), cells, entries }
    },
    [t],
  )
  const page = useListPage({
    entries: useMemo(
      () => sortDevices(filterDevices(devices, settledView, favoriteIds)),
      [devices, settledView, favoriteIds, sortDevices],
    ),
    address: '/device-library',
    search: useCallback(
      (_: unknown, query: string) =>
        filterDevices(deviceSearchOf(devices).find(query), settledView, favoriteIds),
      [devices, settledView, favoriteIds],
    ),
    groups: useCallback(
      // In a person's own order a category stands where its first device does.
      (entries: readonly LibraryItem[]) => groupDevices(entries, { isRanked: sortBy === 'own' }).map(toGroup),
      [toGroup, sortBy],
    ),
    groupsFound: useCallback(
      (entries: readonly LibraryItem[]) => groupDevices(entries, { isRanked: true }).map(toGroup),
      [toGroup],
    ),
    find: (id) => devices.find((device) => device.id === id),
    showAll: () => setView(wholeLibrary),
  })
  return { page, devices, isLoading, view, setView, sorting, favorites }
}
