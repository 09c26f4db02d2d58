import type { CatalogDevice, DeviceCatalog } from '@/types'
import { findDevice } from '../catalogLookup'

/** The tables of the catalogue that hold the devices of each field. */
export const poweredTables = {
  camera: ['cameras'],
  monitor: ['monitors', 'directorMonitors', 'videoAssist'],
  wirelessTransmitter: ['video', 'iosVideo'],
  distanceSensor: ['fiz.distance'],
  fizMotors: ['fiz.motors'],
  fizControllers: ['fiz.controllers', 'fiz.handUnits'],
} as const

/** A device of a package, in whichever of its field's tables it stands. */
export function findPackageDevice(
  catalog: DeviceCatalog | null | undefined,
  field: keyof typeof poweredTables,
  name: string | undefined,
): CatalogDevice | undefined {
  for (const table of poweredTables[field]) {
    const device = findDevice(catalog, table, name)
    if (device) return device
  }
  return undefined
}
