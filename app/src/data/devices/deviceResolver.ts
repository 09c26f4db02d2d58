import { isRecord, ownValue } from '@/shared/utils/plain'
import { list } from '@/shared/utils/shape'
import type { CatalogDevice, DeviceCatalog } from '@/types'
import { findDevice } from './catalogLookup'
import { deviceValue } from './deviceValue'

type Catalog = DeviceCatalog | null | undefined

/** The device behind a name in a package: `path` is "fiz.motors" and the like, or a table such as "cameras". */
export function resolveCatalogDevice(
  catalog: Catalog,
  path: string | undefined,
  name: string | undefined,
): CatalogDevice | undefined {
  if (!catalog || !path || !name) return undefined
  return findDevice(catalog, path.startsWith('fiz.') ? path.split('.').slice(0, 2).join('.') : path, name)
}

const fizConnectorTypes = (device: CatalogDevice | undefined): string[] =>
  list(deviceValue(device, 'fizConnectors'))
    .map((connector) => ownValue(connector, 'type'))
    .filter((type) => typeof type === 'string')

const speaksLbus = /lbus|cforce|umc-|lcube|cub-|ocu-|amc-|smc-|emc-/i
const oneMaker = /\barri\b|alexa|amira/i

/** The port by which a lens-control device is connected. */
export function inferFizPortLabel(name: string, catalog: Catalog): string {
  if (/cforce.*rf|RIA-1/i.test(name)) return 'Cam'
  const controller = resolveCatalogDevice(catalog, 'fiz.controllers', name)
  if (controller && /UMC-4/i.test(name)) return '3-Pin R/S'
  const device = controller ?? resolveCatalogDevice(catalog, 'fiz.motors', name)
  const connectors = fizConnectorTypes(device).join(', ')
  if (/\bcam\b/i.test(connectors)) return 'Cam'
  if (/\b7-?pin/i.test(connectors)) return 'LEMO 7-pin'
  return speaksLbus.test(name) ? 'LBUS' : 'FIZ Port'
}

/** "LBUS (LEMO 4-pin)" and "LBUS" are one port, "CAM 7-pin" and "Cam" another. */
const portName = (type: string) =>
  type
    .replace(/\(.*?\)|\b\d+-pin\b/gi, '')
    .trim()
    .toLowerCase()

/** The camera's port for lens control. `otherName` is the device at the far end of the cable. */
export function pickCameraFizConnector(
  cameraName: string,
  fizName: string | undefined,
  otherName: string | undefined,
  catalog: Catalog,
): string {
  const types = fizConnectorTypes(resolveCatalogDevice(catalog, 'cameras', cameraName))
  const [first] = types
  if (!first) return 'LBUS'
  if (!fizName) return first
  const external = types.find((type) => /ext/i.test(type))
  if (external && otherName && oneMaker.test(cameraName) && !oneMaker.test(otherName)) return external
  const wanted = portName(inferFizPortLabel(fizName, catalog))
  return types.find((type) => portName(type) === wanted) ?? first
}

function portText(entry: unknown): string {
  const port = isRecord(entry) ? (entry.type ?? entry.portType) : entry
  const text = Array.isArray(port) ? port[0] : port
  return typeof text === 'string' ? text : ''
}

/** The socket through which a device is powered; empty when nobody knows it. */
export function getPowerInputPort(device: unknown): string {
  const named = deviceValue(device, 'powerInput')
  const first = typeof named === 'string' ? (named.split('/')[0] ?? '').trim() : ''
  if (first) return first
  const input = ownValue(deviceValue(device, 'power'), 'input')
  return (Array.isArray(input) ? input : [input]).map(portText).find(Boolean) ?? ''
}

export function fizDeviceNeedsExternalPower(name: string, catalog: Catalog): boolean {
  const device = ['fiz.controllers', 'fiz.handUnits', 'fiz.motors']
    .map((path) => resolveCatalogDevice(catalog, path, name))
    .find(Boolean)
  if (!device) return false
  const source = String(deviceValue(device, 'powerSource') ?? '').toLowerCase()
  return !source.includes('internal battery') || source.includes('external')
}
