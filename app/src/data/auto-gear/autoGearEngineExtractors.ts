/*
 * Reads the catalogue entries behind the device names of a context and stores the facts that
 * follow from them, such as mounts, connectors, weights and lens sizes. extractContextProperties
 * looks up each list of names, collects the values and writes them into the context it is given.
 * Lenses go through extractLensMeasures, which changes nothing and can be called on its own. In
 * the results, 0 and an empty list mean that nothing is known.
 */
import { deviceNumber, deviceTable, deviceValue, lensSeriesOf, portTypes, powerInputs } from '@/data/devices'
import { trimmedText } from '@/shared/utils/shape'
import type { CatalogDevice } from '@/types'
import {
  type Catalog,
  lookUp,
  lookUpAll,
  monitorSizeCategory,
  monitorTables,
  resolveMediaFormats,
} from './deviceLookup'
import type { PackageContext } from './packageContext'

interface LensMeasures {
  maxLensLengthMm: number
  minLensLengthMm: number
  maxLensWeightG: number
  minLensWeightG: number
  lensFrontDiameters: string[]
  lensBrands: string[]
  lensMounts: string[]
  lensSeries: string[]
}

/** What the catalogue knows of the devices in a context. */
export interface DeviceContext extends LensMeasures {
  batteryMounts: string[]
  powerInputTypes: string[]
  videoOutputTypes: string[]
  videoInputTypes: string[]
  fizConnectorTypes: string[]
  mediaSlotTypes: string[]
  monitorSizeCategories: string[]
  /** The weight of the heaviest camera; 0 when nobody knows it. */
  cameraWeightKg: number
  hasTransmitter: boolean
}

/**
 * Builds new arrays on each call, so two contexts can't share a list by accident.
 */
export const emptyDeviceContext = (): DeviceContext => ({
  batteryMounts: [],
  powerInputTypes: [],
  videoOutputTypes: [],
  videoInputTypes: [],
  fizConnectorTypes: [],
  mediaSlotTypes: [],
  monitorSizeCategories: [],
  cameraWeightKg: 0,
  hasTransmitter: false,
  ...emptyLensMeasures(),
})

function emptyLensMeasures(): LensMeasures {
  return {
    maxLensLengthMm: 0,
    minLensLengthMm: 0,
    maxLensWeightG: 0,
    minLensWeightG: 0,
    lensFrontDiameters: [],
    lensBrands: [],
    lensMounts: [],
    lensSeries: [],
  }
}

/**
 * Drops empty strings as well as repeats, so a device with a blank field adds no value.
 */
const distinct = (values: readonly string[]): string[] => [...new Set(values.filter(Boolean))]
/**
 * Math.min without arguments gives Infinity, hence the 0 for an empty list.
 */
const smallest = (values: number[]) => (values.length ? Math.min(...values) : 0)
const largest = (values: number[]) => Math.max(0, ...values)
/**
 * Returns a list so that flatMap can leave out unknown values. A 0 let through would become the
 * smallest length or weight of the whole set.
 */
const positive = (value: number | undefined): number[] => (value && value > 0 ? [value] : [])

export function extractLensMeasures(lenses: readonly string[], catalog: Catalog): LensMeasures {
  // The name stays with its device because lensSeriesOf needs both the brand and the name.
  const devices = lenses.flatMap((name) => {
    const device = lookUp(catalog, 'lenses', name)
    return device ? [{ name, device }] : []
  })
  const read = (read: (device: CatalogDevice) => string[]) =>
    distinct(devices.flatMap(({ device }) => read(device)))
  // The second spelling is read only if the first gives null or undefined. A lengthMm of 0 is
  // therefore dropped and not replaced by length_mm.
  const lengths = devices.flatMap(({ device }) =>
    positive(deviceNumber(device, 'lengthMm') ?? deviceNumber(device, 'length_mm')),
  )
  // Grams come first; otherwise kilograms are converted, so a weight_kg of 1.2 gives 1200. With
  // neither field the result is 0, which positive leaves out.
  const weights = devices.flatMap(({ device }) =>
    positive(deviceNumber(device, 'weight_g') ?? (deviceNumber(device, 'weight_kg') ?? 0) * 1000),
  )
  return {
    maxLensLengthMm: largest(lengths),
    minLensLengthMm: smallest(lengths),
    maxLensWeightG: largest(weights),
    minLensWeightG: smallest(weights),
    lensFrontDiameters: read((device) => {
      const diameter = deviceValue(device, 'frontDiameterMm') ?? deviceValue(device, 'front_diameter')
      return diameter === undefined ? [] : [String(diameter)]
    }),
    lensBrands: read(({ brand }) => [trimmedText(brand)]),
    lensMounts: read((device) => {
      // The list of mount options wins over the single lensMount, and the two are not merged.
      const options = portTypes(device, 'mountOptions')
      return options.length ? options : portTypes(device, 'lensMount')
    }),
    lensSeries: distinct(devices.map(({ name, device }) => lensSeriesOf(trimmedText(device.brand), name))),
  }
}

/** Adds to a context what follows from its devices. Names that the catalogue lacks add nothing. */
export function extractContextProperties(context: PackageContext & DeviceContext, catalog: Catalog): void {
  const found = (list: readonly string[], ...tables: string[]) => lookUpAll(catalog, tables, list)
  const cameras = found(context.cameras, 'cameras')
  const monitors = found(context.monitors, ...monitorTables)
  const wireless = found(context.wireless, 'video', 'iosVideo')
  // Only motors and controllers are read here, so names from other lens control tables add no
  // power inputs or connectors.
  const lensControl = [
    ...found(context.lensControl, 'fiz.motors'),
    ...found(context.lensControl, 'fiz.controllers'),
  ]
  const inputs = monitors.flatMap((monitor) => portTypes(monitor, 'videoInputs', ['portType', 'type']))
  // Adds the plain family next to the exact type, so that an input such as "3G-SDI" is also found
  // under "SDI".
  const families = inputs.flatMap((input) =>
    ['SDI', 'HDMI'].filter((family) => input.toUpperCase().includes(family)),
  )
  const viewfinders = deviceTable(catalog, 'viewfinders')
  // Overwrites the earlier values of these fields instead of adding to them. Viewfinders are the
  // exception: the new list is built from the old one before Object.assign writes, and cameras
  // that also stand in the viewfinder table join it. A second run on the same context gives the
  // same result.
  Object.assign(context, extractLensMeasures(context.lenses, catalog), {
    batteryMounts: distinct(
      found(context.batteries, 'batteries').flatMap((battery) => portTypes(battery, 'mount_type')),
    ),
    powerInputTypes: distinct([...cameras, ...monitors, ...wireless, ...lensControl].flatMap(powerInputs)),
    videoOutputTypes: distinct(
      cameras.flatMap((camera) => portTypes(camera, 'videoOutputs', ['type', 'portType'])),
    ),
    videoInputTypes: distinct([...inputs, ...families]),
    fizConnectorTypes: distinct(
      lensControl.flatMap((device) => [
        ...portTypes(device, 'fizConnectors'),
        ...portTypes(device, 'fizConnector'),
      ]),
    ),
    mediaSlotTypes: distinct(cameras.flatMap(mediaSlots).flatMap(resolveMediaFormats)),
    monitorSizeCategories: distinct(monitors.map(monitorSizeCategory)),
    cameraWeightKg: largest(cameras.flatMap((camera) => positive(deviceNumber(camera, 'weight_g')))) / 1000,
    hasTransmitter:
      context.wireless.length > 0 || monitors.some((monitor) => deviceValue(monitor, 'wirelessTx') === true),
    viewfinders: distinct([
      ...context.viewfinders,
      ...context.cameras.filter((name) => Object.hasOwn(viewfinders, name)),
    ]),
  } satisfies Partial<DeviceContext> & Pick<PackageContext, 'viewfinders'>)
}

function mediaSlots(camera: CatalogDevice): string[] {
  // The first field that has slots wins, in this order. The later ones are not added, so a camera
  // that fills two of them is read from one.
  for (const field of ['media_slots', 'mediaSlots', 'recordingMedia']) {
    const slots = portTypes(camera, field)
    if (slots.length) return slots
  }
  return []
}
