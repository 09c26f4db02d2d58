import { isRecord } from '@/shared/utils/plain'
import type { CatalogDevice, DeviceCatalog } from '@/types'
import { catalogRows } from './catalogLookup'
import { deviceNumber, deviceValue } from './deviceValue'

export interface FocalLengths {
  /** The focal length in mm; both are equal for a lens that doesn't zoom. */
  short: number
  long: number
}

const number = String.raw`(\d+(?:[.,]\d+)?)`
const beforeMm = new RegExp(String.raw`${number}(?:\s*[-–]\s*${number})?\s*mm\b`, 'i')
const asNumber = (text: string) => Number(text.replace(',', '.'))

/**
 * What stands before "mm" in a lens's name. The first number of a name is often another one, as in "S4/i 12mm"; the
 * catalogue has focal lengths nowhere else.
 */
export function focalLengthsOf(name: string): FocalLengths | undefined {
  const [, first, last] = beforeMm.exec(name) ?? []
  const short = first ? asNumber(first) : 0
  return short > 0 ? { short, long: Math.max(short, last ? asNumber(last) : 0) } : undefined
}

/** "T1.8" or "f/2.8" in a lens's name, for lenses that are typed by hand. */
export const apertureOf = (name: string): number | undefined => {
  const found = /\b[tf]\s?\/?\s?(\d+(?:[.,]\d+)?)/i.exec(name)?.[1]
  return found ? asNumber(found) : undefined
}

/** A lens as the camera tools need it. What the catalogue doesn't know is absent, and never guessed. */
export interface CatalogLens {
  id: string
  category: 'lenses'
  name: string
  brand: string
  focalLengths?: FocalLengths
  /** T-stop, wide open. */
  tStop?: number
  /** The closest focus from the sensor, in m. */
  minFocusMeters?: number
  imageCircleMm?: number
  lengthMm?: number
  /** The lens's own mount, such as "PL". */
  mount?: string
  /** 1 for a spherical lens; absent where nobody noted that of an anamorphic one. */
  squeeze?: number
}

export interface SensorMode {
  name: string
  widthMm?: number
  heightMm?: number
  /** "4608x3164" */
  resolution?: string
}

export interface CatalogCamera {
  id: string
  name: string
  brand: string
  /** The camera's own mount, such as "LPL". */
  mount?: string
  /** The modes of the sensor, at least one. */
  sensorModes: SensorMode[]
}

const positive = (value: number | undefined) => (value && value > 0 ? value : undefined)

/** A number, also one written "43,3"; of a list the first. */
function sizeOf(device: unknown, key: string): number | undefined {
  const stored = deviceValue(device, key)
  const [value] = Array.isArray(stored) ? stored : [stored]
  return positive(typeof value === 'string' ? Number.parseFloat(value.replaceAll(',', '.')) : Number(value))
}

const imageCircleOf = (device: unknown): number | undefined =>
  sizeOf(
    device,
    deviceValue(device, 'imageCircleMm') === undefined ? 'requiredImageCircleMm' : 'imageCircleMm',
  )

/** The lenses of any list of devices whose image circle is known. */
export function extractLensesFromDevices<Device extends { category?: string }>(
  devices: readonly Device[],
): (Device & { imageCircleMm: number })[] {
  if (!Array.isArray(devices)) return []
  return (devices as readonly Device[]).flatMap((device) => {
    const imageCircleMm = device?.category === 'lenses' ? imageCircleOf(device) : undefined
    return imageCircleMm ? [{ ...device, imageCircleMm }] : []
  })
}

function ownMountOf(device: CatalogDevice, key: string): string | undefined {
  const stored = deviceValue(device, key)
  const mounts = Array.isArray(stored) ? stored.filter(isRecord) : []
  const mount = mounts.find((entry) => entry.mount === 'native') ?? mounts[0]
  return typeof mount?.type === 'string' ? mount.type : undefined
}

/** The mount that a lens of the catalogue comes with, such as "PL". */
export const lensMountOf = (device: CatalogDevice): string | undefined => ownMountOf(device, 'mountOptions')

/** How much wider than the sensor a lens sees; undefined where nobody has noted it of an anamorphic one. */
export function squeezeOf(device: object | undefined): number | undefined {
  if (deviceValue(device, 'lensType') !== 'anamorphic') return 1
  const noted = /(\d+(?:\.\d+)?)x squeeze/.exec(String(deviceValue(device, 'notes') ?? ''))?.[1]
  return noted ? Number(noted) : undefined
}

/** Makes a list of one catalogue once, whichever page asks for it. */
function oncePerCatalog<T>(make: (catalog: DeviceCatalog) => readonly T[]) {
  const known = new WeakMap<DeviceCatalog, readonly T[]>()
  return (catalog: DeviceCatalog | null | undefined): readonly T[] => {
    if (!catalog) return []
    const list = known.get(catalog) ?? make(catalog)
    known.set(catalog, list)
    return list
  }
}

const rowsOf = (catalog: DeviceCatalog, wanted: string) =>
  [...catalogRows(catalog).values()].filter(({ category }) => category === wanted)

const nameOf = (row: CatalogDevice, key: string) => (typeof row.name === 'string' && row.name) || key

/** All lenses, the user's own among them, in the catalogue's order. */
export const catalogLenses = oncePerCatalog((catalog) =>
  rowsOf(catalog, 'lenses').map(({ id, key, row }): CatalogLens => {
    const name = nameOf(row, key)
    return {
      id,
      category: 'lenses',
      name,
      brand: row.brand ?? '',
      focalLengths: focalLengthsOf(name),
      tStop: positive(deviceNumber(row, 'tStop')) ?? apertureOf(name),
      minFocusMeters: sizeOf(row, 'minFocusMeters'),
      imageCircleMm: imageCircleOf(row),
      lengthMm: sizeOf(row, 'lengthMm'),
      mount: ownMountOf(row, 'mountOptions'),
      squeeze: squeezeOf(row),
    }
  }),
)

function sensorModeOf(stored: unknown): SensorMode | undefined {
  if (typeof stored === 'string') return stored ? { name: stored } : undefined
  if (!isRecord(stored)) return undefined
  const { name, resolution } = stored
  return {
    name: String(name ?? ''),
    widthMm: sizeOf(stored, 'widthMm'),
    heightMm: sizeOf(stored, 'heightMm'),
    resolution: typeof resolution === 'string' && resolution ? resolution : undefined,
  }
}

/** Sensor modes of one camera of the catalogue. */
export function sensorModesOf(device: unknown): SensorMode[] {
  const stored = deviceValue(device, 'sensorModes')
  return (Array.isArray(stored) ? stored : []).map(sensorModeOf).filter((mode) => mode !== undefined)
}

/** All cameras that say how their sensor is read, the user's own among them. */
export const catalogCameras = oncePerCatalog((catalog) =>
  rowsOf(catalog, 'cameras')
    .map(
      ({ id, key, row }): CatalogCamera => ({
        id,
        name: nameOf(row, key),
        brand: row.brand ?? '',
        mount: ownMountOf(row, 'lensMount'),
        sensorModes: sensorModesOf(row),
      }),
    )
    .filter(({ sensorModes }) => sensorModes.length > 0),
)
