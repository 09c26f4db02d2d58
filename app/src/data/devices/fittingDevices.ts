/*
 * Finds the catalogue rows that go with one device by comparing mounts, cables, media formats and
 * camera names. fittingDevices first reads what the chosen device offers, then runs fits over the
 * other rows, where the table of each row decides which comparison applies. The relation is not
 * symmetric: a camera lists its cages, but a cage does not list the camera.
 */
import { isRecord, ownValue } from '@/shared/utils/plain'
import type { DeviceCatalog } from '@/types'
import { type CatalogRow, catalogRows } from './catalogLookup'
import { deviceValue } from './deviceValue'
import { normalizeBatteryMount } from './mountConstants'
import { portTypes, powerInputs, typesIn } from './portTypes'
import { batteryMountOf, hotswapTakes } from './power/batteryOptions'
import { poweredTables } from './power/findPackageDevice'
import { findCable } from './power/powerFeeds'

/**
 * The path ['accessories', 'cables', 'power'] becomes 'accessories.cables.power', the form that
 * the cases in fits compare with.
 */
const tableOf = ({ path }: CatalogRow) => path.join('.')

/** The battery plates of a device; on those that are no part of it, a plate has to be mounted first. */
function platesOf({ row }: CatalogRow): { mount: string; isExtra: boolean }[] {
  const support = ownValue(deviceValue(row, 'power'), 'batteryPlateSupport')
  return (Array.isArray(support) ? support : []).filter(isRecord).flatMap((plate) => {
    const mount = normalizeBatteryMount(plate.type)
    // Plates of an unknown mount are dropped here, so hasPlate cannot match a battery whose mount
    // is unknown too.
    return mount ? { mount, isExtra: plate.mount === 'adapted' || plate.mount === 'optional' } : []
  })
}

/**
 * Devices outside these tables get no cable suggestions.
 */
const fedByCable: readonly string[] = [...poweredTables.monitor, ...poweredTables.wirelessTransmitter]

/** The cables between a battery and a device. One with a D-Tap plug brings its own. */
const batteryCables = (device: CatalogRow, catalog: DeviceCatalog): (string | undefined)[] =>
  fedByCable.includes(tableOf(device))
    ? powerInputs(device.row)
        .filter((input) => input !== 'D-Tap')
        .map((input) => findCable(catalog, 'power', 'D-Tap', input))
    : []

const sharesOne = (some: readonly string[], others: readonly string[]) =>
  some.some((entry) => others.includes(entry))

/** The accessories that fit a device, as far as the catalogue tells. */
export function fittingDevices(catalog: DeviceCatalog, id: string): CatalogRow[] {
  const rows = catalogRows(catalog)
  const device = rows.get(id)
  if (!device) return []
  const table = tableOf(device)
  const ownMount = batteryMountOf(device.row)
  const plates = platesOf(device)
  // Holds undefined for an input that no cable serves; this equals no row's key.
  const cables = batteryCables(device, catalog)
  const recordsOn = portTypes(device.row, 'recordingMedia')
  const formats = portTypes(device.row, 'supportedMedia')
  const hasPlate = (mount: string) => plates.some((plate) => plate.mount === mount)
  const takesBatteries = ['batteryHotswaps', 'accessories.chargers', 'accessories.batteryPlates'].includes(
    table,
  )

  const fits = (other: CatalogRow): boolean => {
    const mount = batteryMountOf(other.row)
    const isSameMount = mount !== '' && mount === ownMount
    switch (tableOf(other)) {
      case 'batteries':
        // hotswapTakes expects the plate first and the battery second, so the next case swaps the
        // two keys when the chosen device is the battery.
        return hasPlate(mount) || (takesBatteries && isSameMount && hotswapTakes(device.key, other.key))
      case 'batteryHotswaps':
        return table === 'batteries'
          ? isSameMount && hotswapTakes(other.key, device.key)
          : hasPlate(mount) && hotswapTakes(other.key, '')
      case 'accessories.chargers':
        return table === 'batteries' && isSameMount
      case 'accessories.batteryPlates':
        // A camera with an adapted V-Mount and a native Gold Mount gets the V-Mount plate
        // suggested, but no second Gold Mount one.
        return (
          (table === 'batteries' && isSameMount) ||
          plates.some((plate) => plate.isExtra && plate.mount === mount)
        )
      case 'accessories.cables.power':
        return cables.includes(other.key)
      case 'media':
        return sharesOne(recordsOn, portTypes(other.row, 'supportedMedia'))
      case 'accessories.cardReaders':
        return table === 'media' && sharesOne(formats, portTypes(other.row, 'supportedMedia'))
      default:
        // Rows of the remaining tables fit cameras only, and name them by catalogue key, not by
        // id.
        return (
          table === 'cameras' && typesIn(deviceValue(other.row, 'compatibleCameras')).includes(device.key)
        )
    }
  }
  return [...rows.values()].filter((other) => other.id !== id && fits(other))
}
