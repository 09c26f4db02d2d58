import { isRecord } from '@/shared/utils/plain'
import type { CameraPackage, CatalogDevice, DeviceCatalog } from '@/types'
import { deviceTable, findDevice } from '../catalogLookup'
import { getPowerInputPort } from '../deviceResolver'
import { deviceNumber, deviceValue } from '../deviceValue'
import { normalizeBatteryMount } from '../mountConstants'

type Catalog = DeviceCatalog | null | undefined

const batteryMounts = ['V-Mount', 'Gold-Mount', 'B-Mount', 'TB50']

/** This plate only takes the small batteries of its own maker. */
const pickyHotswap = { name: 'FX-Lion NANO Dual V-Mount Hot-Swap Plate', battery: 'fxlion nano' }

/** Whether a hot-swap plate takes a battery of its mount. */
export const hotswapTakes = (plateName: string, batteryName: string): boolean =>
  plateName !== pickyHotswap.name || batteryName.toLowerCase().includes(pickyHotswap.battery)

/** The mount of a battery, or of what it goes onto: a charger or a plate. "" where nobody knows it. */
export const batteryMountOf = (device: unknown): string =>
  normalizeBatteryMount(deviceValue(device, 'mount_type') ?? deviceValue(device, 'mount'))

/** A plate's mount under its one name; those of small camera batteries stay as the maker writes them. */
function plateName(plate: unknown): string {
  const mount = normalizeBatteryMount(plate)
  return batteryMounts.includes(mount) || typeof plate !== 'string' ? mount : plate.trim()
}

interface CameraPlate {
  type: string
  isNative: boolean
  /** The plate stands elsewhere on the camera, and feeds it by cable. */
  isAdapted: boolean
}

/** The battery plates that a camera takes; empty when the catalogue does not say. */
function cameraPlates(camera: CatalogDevice | undefined): CameraPlate[] {
  const power = deviceValue(camera, 'power')
  const support = isRecord(power) && Array.isArray(power.batteryPlateSupport) ? power.batteryPlateSupport : []
  return support.flatMap((plate) => {
    const type = isRecord(plate) ? plateName(plate.type) : ''
    return type ? { type, isNative: plate.mount === 'native', isAdapted: plate.mount === 'adapted' } : []
  })
}

/**
 * The chosen plate where the camera takes it, else the camera's own. Without data the choice stands. A larger battery on a
 * camera that has small ones of its own brings its plate along.
 */
export function resolvePlate(
  camera: CatalogDevice | undefined,
  plateValue: string | undefined,
  battery?: unknown,
): string {
  const plates = cameraPlates(camera)
  const chosen = plateName(plateValue)
  const takes = (mount: string) => plates.some(({ type }) => type === mount)
  const plate =
    plates.length === 0 || takes(chosen)
      ? chosen
      : ((plates.find(({ isNative }) => isNative) ?? plates[0])?.type ?? chosen)
  const mount = batteryMountOf(battery)
  return !batteryMounts.includes(plate) && takes(mount) ? mount : plate
}

/** How power comes from a battery into a camera: by the mount onto which it clicks, else by the plug of its cable. */
export function batteryConnection(camera: CatalogDevice | undefined, battery: unknown): string {
  const mount = batteryMountOf(battery)
  const plate = cameraPlates(camera).find(
    ({ type, isAdapted }) => !isAdapted && normalizeBatteryMount(type) === mount,
  )
  return plate?.type ?? getPowerInputPort(camera)
}

export interface BatteryOptionsInput {
  devices: Catalog
  cameraName?: string
  plateValue?: string
  batteryName?: string
  /** What the package draws, in A, while the battery's voltage is low. */
  totalCurrentLow?: number
}

export interface BatteryOptions {
  plateOptions: string[]
  batteryOptions: string[]
  hotswapOptions: string[]
  resolvedPlate: string
  supportsB: boolean
  supportsGold: boolean
}

/** The plates, batteries and hot-swap plates to offer for a camera. */
export function resolveBatteryOptions({
  devices,
  cameraName,
  plateValue,
  batteryName = '',
  totalCurrentLow = 0,
}: BatteryOptionsInput): BatteryOptions {
  const camera = findDevice(devices, 'cameras', cameraName)
  const types = cameraPlates(camera).map(({ type }) => type)
  const supports = (mount: string) => types.length === 0 || types.includes(mount)
  const resolvedPlate = resolvePlate(camera, plateValue)
  const fits = (device: CatalogDevice) => {
    const mount = batteryMountOf(device)
    if (batteryMounts.includes(resolvedPlate)) return mount === resolvedPlate
    return mount === 'V-Mount' || !batteryMounts.includes(mount) || supports(mount)
  }
  const isStrongEnough = (plate: CatalogDevice) => {
    const limit = deviceNumber(plate, 'pinA')
    return limit === undefined || !(totalCurrentLow > 0) || limit >= totalCurrentLow
  }
  const namesOf = (table: string, isOffered: (device: CatalogDevice, name: string) => boolean) =>
    Object.entries(deviceTable(devices, table))
      .filter(([name, device]) => name.trim() && name !== 'None' && isOffered(device, name))
      .map(([name]) => name)
  return {
    plateOptions: types.length > 0 ? [...new Set(types)] : batteryMounts,
    batteryOptions: namesOf('batteries', fits),
    hotswapOptions: namesOf(
      'batteryHotswaps',
      (plate, name) =>
        resolvedPlate !== 'TB50' && fits(plate) && isStrongEnough(plate) && hotswapTakes(name, batteryName),
    ),
    resolvedPlate,
    supportsB: supports('B-Mount'),
    supportsGold: supports('Gold-Mount'),
  }
}

/** The plate that a package's battery does not fit; undefined where it fits, or where nobody knows. */
export function misfitPlate(
  { camera, batteryPlate, battery }: Partial<CameraPackage>,
  devices: Catalog,
): string | undefined {
  const mount = deviceValue(findDevice(devices, 'batteries', battery), 'mount_type')
  if (!battery || !mount) return undefined
  const { batteryOptions, resolvedPlate } = resolveBatteryOptions({
    devices,
    cameraName: camera,
    plateValue: batteryPlate,
  })
  return batteryOptions.includes(battery) ? undefined : resolvedPlate
}
