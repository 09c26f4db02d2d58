import { useCallback, useMemo } from 'react'
import { useAppState } from '@/core/state'
import { categoryLabel, createDeviceSearch, type DeviceSearch } from '@/data/devices'
import { findOwnedDevices, type OwnedDevices } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { getLocale, type Locale, translate } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { LibraryItem } from '@/types'

const none: readonly LibraryItem[] = []

/** The result for the last arguments: several screens and dialogs ask for the same. */
function rememberLast<Args extends readonly unknown[], Result>(compute: (...args: Args) => Result) {
  let last: { args: Args; result: Result } | undefined
  return (...args: Args): Result => {
    if (!last || args.some((arg, index) => arg !== last?.args[index]))
      last = { args, result: compute(...args) }
    return last.result
  }
}

const join = rememberLast((custom: readonly LibraryItem[], stock: readonly LibraryItem[]) => [
  ...custom,
  ...stock,
])

/** Every device that the user can choose: own ones first, then those of the catalogue. */
export function useLibraryDevices(): { devices: readonly LibraryItem[]; isLoading: boolean } {
  const { stockDeviceLibrary, catalogLoading } = useDeviceContext()
  const custom = useAppState(({ deviceLibrary }) => deviceLibrary.items) ?? none
  return { devices: join(custom, stockDeviceLibrary), isLoading: catalogLoading }
}

const byId = new WeakMap<readonly LibraryItem[], ReadonlyMap<string, LibraryItem>>()

/** Own devices come first in the list, and count before those of the catalogue. */
export function devicesById(devices: readonly LibraryItem[]): ReadonlyMap<string, LibraryItem> {
  let index = byId.get(devices)
  if (!index) {
    index = new Map(devices.toReversed().map((device) => [device.id, device]))
    byId.set(devices, index)
  }
  return index
}

/** Reads all devices later, such as for an answer to typing: they are only put together when first asked for. */
export function useDeviceReader(): () => readonly LibraryItem[] {
  const context = useDeviceContext()
  const custom = useAppState(({ deviceLibrary }) => deviceLibrary.items) ?? none
  return useCallback(() => join(custom, context.stockDeviceLibrary), [custom, context])
}

const findOwned = rememberLast((devices: readonly LibraryItem[], ownedGear: readonly OwnedGearItem[]) =>
  findOwnedDevices(devices, ownedGear),
)

/** Which of these devices the user owns, and how many. */
export function useOwnedDevices(devices: readonly LibraryItem[]): OwnedDevices {
  const ownedGear = useAppState((state) => state.ownedGear)
  return useMemo(() => findOwned(devices, ownedGear), [devices, ownedGear])
}

const searches = new WeakMap<readonly LibraryItem[], { locale: Locale; search: DeviceSearch }>()

/** The search over a list of devices. Its texts are prepared once, when it is first asked for. */
export function deviceSearchOf<Device extends LibraryItem>(devices: readonly Device[]): DeviceSearch<Device> {
  const locale = getLocale()
  let known = searches.get(devices)
  if (known?.locale !== locale) {
    const search = createDeviceSearch(devices, (category) => categoryLabel(translate, category))
    known = { locale, search: search as unknown as DeviceSearch }
    searches.set(devices, known)
  }
  return known.search as unknown as DeviceSearch<Device>
}
