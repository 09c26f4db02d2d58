import { useCallback } from 'react'
import { type GearTitle, libraryIdOf, ownedGearTitle } from '@/data/owned-gear'
import { devicesById, useDeviceReader } from './useLibraryDevices'

/** What items are called: one without a name of its own is called as its device, and only then all devices are made. */
export function useGearTitle(): GearTitle {
  const readDevices = useDeviceReader()
  return useCallback(
    (item) => item.label || ownedGearTitle(item, devicesById(readDevices()).get(libraryIdOf(item) ?? '')),
    [readDevices],
  )
}
