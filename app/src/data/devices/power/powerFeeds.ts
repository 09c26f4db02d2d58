import type { CameraPackage, CatalogDevice, DeviceCatalog } from '@/types'
import { deviceTable, findDevice } from '../catalogLookup'
import { fizDeviceNeedsExternalPower, resolveCatalogDevice } from '../deviceResolver'
import { deviceValue } from '../deviceValue'
import { normalizeBatteryMount } from '../mountConstants'
import { portTypes, powerInputs } from '../portTypes'
import { resolvePlate } from './batteryOptions'
import { findPackageDevice } from './findPackageDevice'
import { powerOutputs } from './powerOutputs'

type Catalog = DeviceCatalog | null | undefined

/** Where a device gets its power, and the plugs of the cable. */
export interface PowerFeed {
  from: 'camera' | 'battery'
  output?: string
  input?: string
}

const findLensControl = (name: string, catalog: Catalog): CatalogDevice | undefined =>
  ['fiz.controllers', 'fiz.motors', 'fiz.handUnits']
    .map((path) => resolveCatalogDevice(catalog, path, name))
    .find(Boolean)

const sourceOf = (name: string, catalog: Catalog): string =>
  String(deviceValue(findLensControl(name, catalog), 'powerSource') ?? '')

/** Some motors have a single plug and go to the controller. */
export const needsMotorController = (name: string, catalog: Catalog): boolean =>
  /motor controller/i.test(sourceOf(name, catalog))

/** Some devices take their power from the cable that also controls them. */
const needsPowerCable = (name: string, catalog: Catalog): boolean =>
  fizDeviceNeedsExternalPower(name, catalog) && !/lbus|cam|controller|gimbal/i.test(sourceOf(name, catalog))

/**
 * Whether a camera has the port by which lens control takes its power from it; else one cable to the battery feeds the
 * whole chain. Devices whose ports nobody wrote down say nothing against it.
 */
export function feedsLensControl(
  camera: CatalogDevice | undefined,
  device: CatalogDevice | undefined,
): boolean {
  const ports = portTypes(device, 'fizConnectors')
  const ofCamera = portTypes(camera, 'fizConnectors')
  return !ports.length || ports.some((port) => ofCamera.includes(port))
}

export interface ChainedDevice {
  id: string
  name: string
  isHandUnit?: boolean
}

export const hearsRadio = (name: string): boolean => /\bRF\b/.test(name)

/** Lens control that hangs on one cable, from what receives the hand unit's signal to what passes it on. */
export function lensControlChain(
  { fizControllers = [], fizMotors = [], distanceSensor }: Partial<CameraPackage>,
  catalog: Catalog,
): { chain: ChainedDevice[]; handUnits: ChainedDevice[] } {
  const controllers = fizControllers.filter(Boolean).map((name) => {
    const isHandUnit = !!resolveCatalogDevice(catalog, 'fiz.handUnits', name)
    return { name, isHandUnit, isRadio: isHandUnit && !fizDeviceNeedsExternalPower(name, catalog) }
  })
  const numbered = (kind: string, devices: readonly Omit<ChainedDevice, 'id'>[]): ChainedDevice[] =>
    devices.map(({ name, isHandUnit }, index) => ({ id: `${kind}-${index}`, name, isHandUnit }))
  const wired = numbered(
    'controller',
    controllers.filter(({ isRadio }) => !isRadio),
  )
  const motors = numbered(
    'motor',
    fizMotors.filter(Boolean).map((name) => ({ name })),
  )
  return {
    chain: [
      ...wired.filter(({ isHandUnit }) => !isHandUnit),
      ...motors.filter(({ name }) => hearsRadio(name)),
      ...motors.filter(({ name }) => !hearsRadio(name)),
      ...wired.filter(({ isHandUnit }) => isHandUnit),
      ...(distanceSensor ? [{ id: 'distance', name: distanceSensor }] : []),
    ],
    handUnits: numbered(
      'handUnit',
      controllers.filter(({ isRadio }) => isRadio),
    ),
  }
}

const connects = (cable: unknown, from: string, to: string): boolean => {
  const [first, second, ...others] = portTypes(cable, 'connectors')
  if (others.length) return false
  // The D-Tap plug of a cable takes power: turned round, "D-Tap to Hirose" feeds nothing.
  return (first === from && second === to) || (first === to && second === from && to !== 'D-Tap')
}

/** A cable of that table between two plugs. */
export const findCable = (
  catalog: Catalog,
  kind: 'power' | 'fiz',
  output: string,
  input: string,
): string | undefined =>
  Object.entries(deviceTable(catalog, `accessories.cables.${kind}`)).find(([, cable]) =>
    connects(cable, output, input),
  )?.[0]

function feedOf(device: CatalogDevice | undefined, outputs: readonly string[], catalog: Catalog): PowerFeed {
  const inputs = powerInputs(device)
  const from = (output: string | undefined) => (output === 'D-Tap' ? 'battery' : 'camera')
  // Devices whose plug nobody knows come with a cable to the battery.
  if (!inputs.length && outputs.includes('D-Tap')) return { from: 'battery' }
  for (const output of outputs) {
    for (const input of inputs) {
      if (output === input || findCable(catalog, 'power', output, input))
        return { from: from(output), output, input }
    }
  }
  return { from: from(outputs[0]), output: outputs[0], input: inputs[0] }
}

/** Who feeds whom on a camera: one plan for the diagram, for the load of the battery's D-Tap, and for the cables. */
export function powerFeeds(
  cameraPackage: Partial<CameraPackage>,
  catalog: Catalog,
): Partial<Record<'monitor' | 'wirelessTransmitter' | 'lensControl', PowerFeed>> {
  const { camera, battery, batteryPlate, monitor, wirelessTransmitter } = cameraPackage
  const cameraDevice = findDevice(catalog, 'cameras', camera)
  const batteryDevice = findDevice(catalog, 'batteries', battery)
  const mount = batteryDevice
    ? normalizeBatteryMount(deviceValue(batteryDevice, 'mount_type'))
    : resolvePlate(cameraDevice, batteryPlate)
  const outputs = powerOutputs(cameraDevice, mount)
  // Small cameras have no socket of their own: without the D-Tap of a larger battery they feed no monitor.
  const hasSocket = !camera || outputs.length > 0 || !powerOutputs(cameraDevice, '').length
  const feed = (field: 'monitor' | 'wirelessTransmitter', name: string): PowerFeed => {
    const found = feedOf(findPackageDevice(catalog, field, name), outputs, catalog)
    return camera ? found : { ...found, from: 'battery' }
  }
  const [first] = lensControlChain(cameraPackage, catalog).chain
  const isFedByCamera =
    first &&
    camera &&
    !needsPowerCable(first.name, catalog) &&
    feedsLensControl(cameraDevice, findLensControl(first.name, catalog))
  return {
    ...(monitor && hasSocket && { monitor: feed('monitor', monitor) }),
    ...(wirelessTransmitter &&
      hasSocket && { wirelessTransmitter: feed('wirelessTransmitter', wirelessTransmitter) }),
    ...(first &&
      (isFedByCamera || hasSocket) && { lensControl: { from: isFedByCamera ? 'camera' : 'battery' } }),
  }
}
