import { useEffect, useMemo } from 'react'
import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import {
  loadDeviceCatalog,
  onCatalogUpdated,
  toLibraryItems,
  withCustomDevices,
  withStockOverrides,
} from '@/data/devices'
import { whenIdle } from '@/shared/utils/whenIdle'
import type { DeviceCatalog, LibraryItem } from '@/types'
import { useDeviceLibrary } from './deviceLibrary'

/** The catalogue as it was loaded: null before, empty where that failed. */
const catalogStore = createStore<{ catalog: DeviceCatalog | null; isLoading: boolean }>(() => ({
  catalog: null,
  isLoading: true,
}))

const retryAfter = 30_000
let hasStarted = false

async function load() {
  const catalog = await loadDeviceCatalog()
  const isFound = Object.keys(catalog).length > 0
  // Own devices are there without the stock ones, which come when the network is back.
  catalogStore.setState(({ catalog: previous }) => ({
    catalog: isFound ? catalog : (previous ?? catalog),
    isLoading: false,
  }))
  if (!isFound) setTimeout(() => void load(), retryAfter)
}

onCatalogUpdated(() => void load())

/** Reads the catalogue once the page has nothing better to do: the first screen does not wait for it. */
function loadWhenIdle() {
  if (hasStarted) return
  hasStarted = true
  whenIdle(() => void load())
}

export interface DeviceData {
  /** The catalogue's devices as library items, with the user's changes. Made when first read: don't spread this object. */
  readonly stockDeviceLibrary: readonly LibraryItem[]
  /** The catalogue, changes to stock devices and custom devices in one; null until the first load is over. */
  deviceCatalog: DeviceCatalog | null
  catalogLoading: boolean
}

const noDevices: readonly LibraryItem[] = Object.freeze([])

/** Most pages need none of the 1,700 library items, which take longer to make than the page. */
function itemsWhenRead(stock: DeviceCatalog | null): () => readonly LibraryItem[] {
  let items: readonly LibraryItem[] | undefined
  return () => {
    items ??= stock ? toLibraryItems(stock) : noDevices
    return items
  }
}

/** What screens read of all devices. Mounted once, by the provider of the devices context. */
export function useDeviceData(): DeviceData {
  const { catalog, isLoading } = useStore(catalogStore)
  const { items, stockOverrides } = useDeviceLibrary()
  useEffect(loadWhenIdle, [])
  const stock = useMemo(
    () => catalog && withStockOverrides(catalog, stockOverrides),
    [catalog, stockOverrides],
  )
  const readItems = useMemo(() => itemsWhenRead(stock), [stock])
  const deviceCatalog = useMemo(() => stock && withCustomDevices(stock, items), [stock, items])
  return useMemo(
    () => ({
      get stockDeviceLibrary() {
        return readItems()
      },
      deviceCatalog,
      catalogLoading: isLoading,
    }),
    [readItems, deviceCatalog, isLoading],
  )
}
