import { useCallback, useMemo } from 'react'
import { type GearTitle, libraryIdOf, ownedGearTitle } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { devicesById, useDeviceReader } from './useLibraryDevices'

/** What items are called: one without a name of its own is called as its device, and only then all devices are made. */
export function useGearTitle(): GearTitle {
  const readDevices = useDeviceReader()
  return useCallback(
    (item) => item.label || ownedGearTitle(item, devicesById(readDevices()).get(libraryIdOf(item) ?? '')),
    [readDevices],
  )
}

/**
 * Labels own gear as it is called, for rules that know no devices. Answers the same list where each item has a name of
 * its own, so that nothing is reckoned again once the devices are there.
 */
export function useNamedGear(gear: readonly OwnedGearItem[]): readonly OwnedGearItem[] {
  const titleOf = useGearTitle()
  return useMemo(
    () => (gear.every(({ label }) => label) ? gear : gear.map((item) => ({ ...item, label: titleOf(item) }))),
    [gear, titleOf],
  )
}
