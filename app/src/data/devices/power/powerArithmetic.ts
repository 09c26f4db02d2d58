import type { CameraPackage, CatalogDevice, DeviceCatalog } from '@/types'
import { catalogDeviceIdAt, findDevice } from '../catalogLookup'
import { deviceNumber, deviceValue } from '../deviceValue'
import { normalizeBatteryMount } from '../mountConstants'
import { misfitPlate, resolvePlate } from './batteryOptions'
import { findPackageDevice, poweredTables } from './findPackageDevice'
import { powerFeeds } from './powerFeeds'

type Catalog = DeviceCatalog | null | undefined

/** Hours that the batteries of a package have to last. */
const dayLength = 10

/**
 * How much a codec asks of a camera. The first match counts: "ProRes RAW" is raw, "XAVC S-I Intra" is
 * all-intra.
 */
const codecLoads: readonly (readonly [RegExp, number])[] = [
  [/raw|r3d|redcode|cinema\s*dng|cdng|x-ocn/, 1],
  [/prores/, 1.1],
  [/dnx|avid/, 1.2],
  [/\ball[ -]?i\b|all\s*intra|intra/, 1.3],
  [/h\.?265|hevc|xavc\s*hs/, 1.7],
  [/h\.?264|avc|mpeg-4/, 1.5],
]

/** How much more a camera draws while it records a codec that it has to compress. */
export function codecLoadFactor(codec: string | null | undefined): number {
  const name = codec?.toLowerCase() ?? ''
  return codecLoads.find(([pattern]) => pattern.test(name))?.[1] ?? 1
}

export interface DevicePower {
  name: string
  /** The field of the package that names it. */
  field: keyof typeof poweredTables
  /** The draw; absent when the catalogue has no figure. */
  watts?: number
  /** Whether the catalogue notes that the figure is not the maker's. */
  isEstimate?: true
}

export interface PackagePower {
  devices: DevicePower[]
  /** Devices without a figure count as nothing. */
  totalWatts: number
}

const hasOwnBattery = (device: CatalogDevice | undefined) =>
  /internal battery/i.test(String(deviceValue(device, 'powerSource') ?? ''))

const isEstimate = (device: CatalogDevice | undefined) =>
  /\bestimate/i.test(String(deviceValue(device, 'notes') ?? ''))

/** What the devices of a package draw from its battery. */
export function packagePower(cameraPackage: Partial<CameraPackage>, catalog: Catalog): PackagePower {
  const devices: DevicePower[] = []
  for (const field of Object.keys(poweredTables) as DevicePower['field'][]) {
    const chosen = cameraPackage[field]
    for (const name of Array.isArray(chosen) ? chosen : [chosen]) {
      if (typeof name !== 'string' || !name) continue
      const device = findPackageDevice(catalog, field, name)
      if (hasOwnBattery(device)) continue
      const draw = deviceNumber(device, 'powerDrawWatts')
      const load = field === 'camera' ? codecLoadFactor(cameraPackage.codec) : 1
      devices.push(
        draw === undefined
          ? { name, field }
          : { name, field, watts: draw * load, ...(isEstimate(device) && { isEstimate: true }) },
      )
    }
  }
  return { devices, totalWatts: devices.reduce((sum, { watts = 0 }) => sum + watts, 0) }
}

/** Batteries for the day; undefined while the draw or the capacity is not known, or the battery does not fit. */
export function batteriesNeeded(
  cameraPackage: Partial<CameraPackage>,
  catalog: Catalog,
  totalWatts = packagePower(cameraPackage, catalog).totalWatts,
): number | undefined {
  const capacity = deviceNumber(findDevice(catalog, 'batteries', cameraPackage.battery), 'capacity')
  if (!capacity || capacity < 0 || totalWatts <= 0) return undefined
  if (misfitPlate(cameraPackage, catalog)) return undefined
  // Twelve digits are enough; without the cut 10 x 14.1 W would ask for one battery more.
  return Math.ceil(Number(((dayLength * totalWatts) / capacity).toPrecision(12)))
}

/** Package id to the batteries that it needs; packages of which that is not known are left out. */
export function batteriesNeededByPackage(
  packages: readonly CameraPackage[],
  catalog: Catalog,
): Map<string, number> {
  const needs = new Map<string, number>()
  for (const cameraPackage of packages) {
    const count = batteriesNeeded(cameraPackage, catalog)
    if (count !== undefined) needs.set(cameraPackage.id, count)
  }
  return needs
}

/** Volts of a battery that is nearly empty: then the same power needs the highest current. */
const lowVoltages: Record<string, number> = { 'V-Mount': 12, 'Gold-Mount': 12, 'B-Mount': 24, TB50: 18 }

/** A current beside what the part is made for, both in A. A limit that is not known is missing. */
export interface Load {
  current: number
  limit?: number
  /** Whether a device adds to it whose draw nobody knows. */
  isPartial?: boolean
}

export interface PowerSummary extends PackagePower {
  /** Devices that count as nothing because nobody knows their draw. */
  unknownDraws: string[]
  /** Devices whose figures are estimates; the battery among them where its limits are. */
  estimated: string[]
  /** Mount of the battery, else of the plate. */
  mount: string
  battery?: {
    name: string
    /** The battery's id in the device library; absent where that does not know it. */
    id?: string
    /** The plate that the battery does not fit: then nothing is reckoned with it. */
    misfits?: string
  }
  /** The runtime; missing without a battery, its capacity or any draw. */
  runtimeHours?: number
  batteriesNeeded?: number
  /** All current goes through the battery's pins. */
  pins: Load
  /** What hangs on the battery's own output. Missing where the mount has none. */
  dtap?: Load
  /** The hot-swap plate between battery and camera, when one is chosen. */
  hotswap?: Load
}

/** Everything that the power screens show of one package; `otherWatts` is what else hangs on its battery. */
export function summarizePower(
  cameraPackage: Partial<CameraPackage>,
  catalog: Catalog,
  otherWatts = 0,
): PowerSummary {
  const power = packagePower(cameraPackage, catalog)
  const { devices } = power
  const totalWatts = power.totalWatts + otherWatts
  const battery = findDevice(catalog, 'batteries', cameraPackage.battery)
  const hotswap = findDevice(catalog, 'batteryHotswaps', cameraPackage.batteryHotswap)
  const mount =
    normalizeBatteryMount(deviceValue(battery, 'mount_type')) ||
    resolvePlate(findDevice(catalog, 'cameras', cameraPackage.camera), cameraPackage.batteryPlate)
  const volts = lowVoltages[mount] ?? 12
  const feeds = powerFeeds(cameraPackage, catalog)
  const isOnBattery = ({ field }: DevicePower) =>
    field !== 'camera' &&
    (field === 'monitor' || field === 'wirelessTransmitter' ? feeds[field] : feeds.lensControl)?.from ===
      'battery'
  const onBattery = devices.filter(isOnBattery)
  const dtapWatts = onBattery.reduce((sum, { watts = 0 }) => sum + watts, otherWatts)
  const isPartial = (list: readonly DevicePower[]) => list.some(({ watts }) => watts === undefined)
  const name = cameraPackage.battery
  const misfits = misfitPlate(cameraPackage, catalog)
  const capacity = misfits ? 0 : (deviceNumber(battery, 'capacity') ?? 0)
  return {
    devices,
    totalWatts,
    unknownDraws: devices.filter(({ watts }) => watts === undefined).map(({ name }) => name),
    estimated: [
      ...devices.filter((device) => device.isEstimate).map(({ name }) => name),
      ...(cameraPackage.battery && isEstimate(battery) ? [cameraPackage.battery] : []),
    ],
    mount,
    ...(name && {
      battery: { name, id: catalogDeviceIdAt(catalog, ['batteries'], name) ?? undefined, misfits },
    }),
    runtimeHours: capacity > 0 && totalWatts > 0 ? capacity / totalWatts : undefined,
    batteriesNeeded: batteriesNeeded(cameraPackage, catalog, totalWatts),
    pins: {
      current: totalWatts / volts,
      limit: deviceNumber(battery, 'pinA'),
      isPartial: isPartial(devices),
    },
    dtap:
      mount === 'V-Mount' || mount === 'Gold-Mount'
        ? {
            current: dtapWatts / volts,
            limit: deviceNumber(battery, 'dtapA'),
            isPartial: isPartial(onBattery),
          }
        : undefined,
    hotswap: hotswap && { current: totalWatts / volts, limit: deviceNumber(hotswap, 'pinA') },
  }
}
