import { type MouseEvent, useCallback, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { catalogRows, groupDevices } from '@/data/devices'
import type { GroupedListHandle } from '@/shared/components/GroupedList'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { deviceSearchOf, useLibraryDevices, useOwnedDevices } from '@/shared/hooks/device/useLibraryDevices'
import { whenIdle } from '@/shared/utils/whenIdle'
import type { LibraryItem } from '@/types'
import type { LibraryList } from '../components/libraryContext'
import { type DeviceView, wholeLibrary } from '../logic/filterDevices'
import { useDeviceFavorites } from './useDeviceFavorites'
import { useDeviceFilter } from './useDeviceFilter'
import { useDeviceSelection } from './useDeviceSelection'
import { useDeviceSort } from './useDeviceSort'

const address = '/device-library'

/** Everything that the library's page shows: the list, its filters, the selection and the open device. */
export function useDeviceLibrary(query: string, setQuery: (query: string) => void) {
  const { deviceId } = useParams()
  const navigate = useNavigate()
  const { deviceCatalog } = useDeviceContext()
  const { devices, isLoading } = useLibraryDevices()
  const owned = useOwnedDevices(devices)
  const favorites = useDeviceFavorites()
  const sorting = useDeviceSort(favorites.favoriteIds)
  const selection = useDeviceSelection()
  const [view, setView] = useState<DeviceView>(wholeLibrary)
  const [isSelecting, setIsSelecting] = useState(false)
  // The categories answer at once; the list follows as soon as it can.
  const settledView = useDeferredValue(view)
  const { filteredDevices, searchFilteredDevices } = useDeviceFilter({
    devices,
    query,
    view: settledView,
    favoriteIds: favorites.favoriteIds,
    sortDevices: sorting.sortDevices,
  })

  // The first keystroke finds its texts prepared.
  useEffect(() => whenIdle(() => deviceSearchOf(devices)), [devices])

  const isSearching = searchFilteredDevices !== null
  const groups = useMemo(
    () => groupDevices(filteredDevices, { isRanked: isSearching }),
    [filteredDevices, isSearching],
  )
  const { setVisibleOrder, toggleSelection } = selection
  useEffect(
    () => setVisibleOrder(groups.flatMap((group) => group.devices.map(({ id }) => id))),
    [groups, setVisibleOrder],
  )

  const rows = useMemo(() => (deviceCatalog ? catalogRows(deviceCatalog) : undefined), [deviceCatalog])
  const device = useMemo(() => devices.find(({ id }) => id === deviceId), [devices, deviceId])
  const isOpen = deviceId !== undefined
  const rowList = useRef<GroupedListHandle>(null)
  /** Somebody who opens a device by key goes on in its panel. */
  const [isByKey, setIsByKey] = useState(false)
  const open = useCallback(
    (id: string, { byKey = false } = {}) => {
      setIsByKey(byKey)
      // One press on Back leads from any device to the list.
      void navigate(`${address}/${encodeURIComponent(id)}`, { replace: isOpen })
    },
    [navigate, isOpen],
  )
  const close = useCallback(() => {
    void navigate(address)
    if (deviceId) rowList.current?.focusRow(deviceId)
  }, [navigate, deviceId])

  // A device that was just described is shown in the list too, wherever it stands.
  const [revealedId, setRevealedId] = useState<string | null>(null)
  const reveal = (id: string) => {
    open(id)
    setRevealedId(id)
  }
  useEffect(() => {
    if (revealedId === null || !devices.some(({ id }) => id === revealedId)) return
    if (filteredDevices.some(({ id }) => id === revealedId)) {
      rowList.current?.focusRow(revealedId)
      setRevealedId(null)
    } else {
      setView(wholeLibrary)
      setQuery('')
    }
  }, [revealedId, devices, filteredDevices, setQuery])

  const press = (pressed: LibraryItem, event: MouseEvent) => {
    const isMore = event.shiftKey || event.ctrlKey || event.metaKey
    if (isMore || isSelecting) toggleSelection(pressed.id, event)
    else open(pressed.id)
  }
  // Rows call the newest handlers without being drawn again for them.
  const latest = useRef({ press })
  useEffect(() => {
    latest.current = { press }
  })
  const list = useMemo(
    (): LibraryList => ({
      query,
      unitsOwned: (id) => owned.byDevice.get(id)?.units ?? 0,
      isFavorite: (id) => favorites.favoriteIds.has(id),
      toggleFavorite: favorites.toggleFavorite,
      rowOf: (id) => rows?.get(id)?.row,
      press: (pressed, event) => latest.current.press(pressed, event),
      select: toggleSelection,
    }),
    [query, owned, favorites.favoriteIds, favorites.toggleFavorite, rows, toggleSelection],
  )

  return {
    devices,
    isLoading,
    filteredDevices,
    groups,
    ownsDevices: owned.byDevice.size > 0,
    foundCount: searchFilteredDevices?.length ?? 0,
    view,
    setView,
    sorting,
    selection,
    isSelecting,
    setIsSelecting,
    favorites,
    list,
    deviceId,
    device,
    open,
    isByKey,
    close,
    rowList,
    reveal,
  }
}
