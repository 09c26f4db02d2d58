import { useEffect, useMemo } from 'react'
import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import { reportWarn } from '@/shared/services/logger'
import { nextTry } from '@/shared/utils/nextTry'
import { whenIdle } from '@/shared/utils/whenIdle'
import type { DeviceCatalog, LibraryItem } from '@/types'
import { useDeviceLibrary } from './deviceLibrary'

type Devices = typeof import('./catalogParts')

/** The catalogue with what reads it: null until it is loaded, empty where that failed. */
export const catalogStore = createStore<{
  loaded: { catalog: DeviceCatalog; devices: Devices } | null
  isLoading: boolean
}>(() => ({ loaded: null, isLoading: true }))

let starting: Promise<void> | undefined

async function load(devices: Devices) {
  const catalog = await devices.loadDeviceCatalog()
  const isFound = Object.keys(catalog).length > 0
  // Own devices are there without the stock ones, which come when the network is back.
  catalogStore.setState(({ loaded }) => ({
    loaded: isFound ? { catalog, devices } : (loaded ?? { catalog, devices }),
    isLoading: false,
  }))
  if (!isFound) void nextTry().then(() => load(devices))
}

async function start(): Promise<void> {
  try {
    const devices = await import('./catalogParts')
    devices.onCatalogUpdated(() => void load(devices))
    await load(devices)
  } catch (error) {
    reportWarn({ message: 'The device catalogue comes later', error, source: 'catalogStore' })
    catalogStore.setState({ isLoading: false })
    void nextTry().then(start)
  }
}

/** Loads the catalogue, and settles after the first try, whatever came of it. */
export function loadCatalog(): Promise<void> {
  starting ??= start()
  return starting
}

/** Reads the catalogue once the page has nothing better to do: the first screen does not wait for it. */
const loadWhenIdle = () => whenIdle(() => void loadCatalog())

export interface DeviceData {
  /** The catalogue's devices as library items, with the user's changes. Made when first read: don't spread this object. */
  readonly stockDeviceLibrary: readonly LibraryItem[]
  /** The catalogue, changes to stock devices and custom devices in one; null until the first load is over. */
  deviceCatalog: DeviceCatalog | null
  catalogLoading: boolean
}

const noDevices: readonly LibraryItem[] = Object.freeze([])

/** Most pages need none of the 1,700 library items, which take longer to make than the page. */
function itemsWhenRead(stock: DeviceCatalog | null, devices?: Devices): () => readonly LibraryItem[] {
  let items: readonly LibraryItem[] | undefined
  return () => {
    items ??= (stock && devices?.toLibraryItems(stock)) ?? noDevices
    return items
  }
}

/** What screens read of all devices. Mounted once, by the provider of the devices context. */
export function useDeviceCatalog(isNeeded: boolean): DeviceData {
  const { loaded, isLoading } = useStore(catalogStore)
  const devices = loaded?.devices
  const { items, stockOverrides } = useDeviceLibrary()
  useEffect(() => {
    if (isNeeded) loadWhenIdle()
  }, [isNeeded])
  const stock = useMemo(
    () => loaded?.devices.withStockOverrides(loaded.catalog, stockOverrides) ?? null,
    [loaded, stockOverrides],
  )
  const readItems = useMemo(() => itemsWhenRead(stock, devices), [stock, devices])
  const deviceCatalog = useMemo(
    () => (stock && devices ? devices.withCustomDevices(stock, items) : null),
    [stock, devices, items],
  )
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
