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
import type { DeviceCatalog, LibraryItem } from '@/types'
import { useDeviceLibrary } from './deviceLibrary'

/** The catalogue as it was loaded; null while there is none. */
const catalogStore = createStore<{ catalog: DeviceCatalog | null; isLoading: boolean }>(() => ({
  catalog: null,
  isLoading: true,
}))

let hasStarted = false

async function load() {
  const catalog = await loadDeviceCatalog()
  const isFound = Object.keys(catalog).length > 0
  // After a failure the next page that needs the catalogue tries again.
  hasStarted = isFound
  catalogStore.setState(({ catalog: previous }) => ({
    catalog: isFound ? catalog : previous,
    isLoading: false,
  }))
}

onCatalogUpdated(() => void load())

/** Reads the catalogue once the page has nothing better to do: the first screen does not wait for it. */
function loadWhenIdle() {
  if (hasStarted) return
  hasStarted = true
  if (typeof requestIdleCallback === 'function') requestIdleCallback(() => void load(), { timeout: 1000 })
  else setTimeout(() => void load(), 100)
}

export interface DeviceData {
  /** The catalogue's devices as library items, with the user's changes. */
  stockDeviceLibrary: readonly LibraryItem[]
  /** The catalogue, changes to stock devices and custom devices in one; null while nothing is loaded. */
  deviceCatalog: DeviceCatalog | null
  catalogLoading: boolean
}

const noDevices: readonly LibraryItem[] = Object.freeze([])

/** What screens read of all devices. Mounted once, by the provider of the devices context. */
export function useDeviceData(): DeviceData {
  const { catalog, isLoading } = useStore(catalogStore)
  const { items, stockOverrides } = useDeviceLibrary()
  useEffect(loadWhenIdle, [])
  const stock = useMemo(
    () => catalog && withStockOverrides(catalog, stockOverrides),
    [catalog, stockOverrides],
  )
  const stockDeviceLibrary = useMemo(() => (stock ? toLibraryItems(stock) : noDevices), [stock])
  const deviceCatalog = useMemo(() => stock && withCustomDevices(stock, items), [stock, items])
  return useMemo(
    () => ({ stockDeviceLibrary, deviceCatalog, catalogLoading: isLoading }),
    [stockDeviceLibrary, deviceCatalog, isLoading],
  )
}
