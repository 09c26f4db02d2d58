/*
 * Looks up the devices named in one camera package and collects warnings about pairs that cannot
 * work together. Video comes first, from the camera to the monitor and to the transmitter, then
 * the power of lens motors and distance sensor, then the load on the gimbal. Each test appends to
 * one shared list through `warn`, so the warnings come out in the order of the tests.
 */
import {
  checkSignalCompatibility,
  deviceNumber,
  deviceValue,
  findDevice,
  findPackageDevice,
  videoInputs,
  videoOutputs,
} from '@/data/devices'
import { formatWeight } from '@/shared/utils/formatWeight'
import type { CameraPackage, CatalogDevice, DeviceCatalog } from '@/types'

export type CompatibilityLevel = 'error' | 'warning' | 'info'

export interface PackageWarning {
  /** The text's key in the dictionary "compatibility". */
  key: string
  level: CompatibilityLevel
  variables: Record<string, string>
}

/** The catalogue states a gimbal's load in words only. */
const payloadKg = (gimbal: CatalogDevice | undefined): number | undefined =>
  deviceNumber(gimbal, 'payloadKg') ??
  (Number(/payload up to ([\d.]+) ?kg/i.exec(gimbal?.notes ?? '')?.[1]) || undefined)

/** What does not work together in one package. Advice only: what the catalogue does not know is never flagged. */
export function checkPackageCompatibility(
  cameraPackage: CameraPackage,
  catalog: DeviceCatalog | null | undefined,
): PackageWarning[] {
  const { camera = '', monitor = '', wirelessTransmitter = '', gimbal = '', ringGrip = '' } = cameraPackage
  const { distanceSensor = '', fizMotors = [], fizControllers = [] } = cameraPackage
  const find = (table: string, name: string) => findDevice(catalog, table, name)
  const warnings: PackageWarning[] = []
  const warn = (key: string, level: CompatibilityLevel, variables: Record<string, string>) =>
    warnings.push({ key: `compatibility.package.${key}`, level, variables })

  const outputs = videoOutputs(find('cameras', camera))
  const checkVideo = (device: string, entry: CatalogDevice | undefined) => {
    const inputs = videoInputs(entry)
    // Without this return, an empty list of verdicts would read as `noSignal`, an error about
    // ports nobody knows.
    if (!outputs.length || !inputs.length) return
    const verdicts = outputs.flatMap((output) =>
      inputs.map((input) => checkSignalCompatibility(output, input)),
    )
    // One working pair is enough: two outputs and three inputs give six verdicts, and five of them
    // may fail.
    if (verdicts.some(({ compatible }) => compatible)) return
    const key = verdicts.some(({ degraded }) => degraded) ? 'signalTooHigh' : 'noSignal'
    warn(key, key === 'noSignal' ? 'error' : 'warning', { device, camera })
  }
  const screen = findPackageDevice(catalog, 'monitor', monitor)
  checkVideo(monitor, screen)
  checkVideo(wirelessTransmitter, findPackageDevice(catalog, 'wirelessTransmitter', wirelessTransmitter))
  if (wirelessTransmitter && deviceValue(screen, 'wirelessTx') === true)
    warn('twoTransmitters', 'info', { monitor, transmitter: wirelessTransmitter })

  const controllers = fizControllers.filter((name) => find('fiz.controllers', name))
  // An empty list passes `every`, so a motor without any controller is flagged. One name found in
  // neither table silences the warning, since that device might power the motor.
  const knowsControllers = fizControllers.every(
    (name) => find('fiz.controllers', name) || find('fiz.handUnits', name),
  )
  const gimbalBrand = find('gimbals', gimbal)?.brand
  // The set makes two equal motors warn once, while the weights below count both.
  const lensControl = [
    ...[...new Set(fizMotors)].map((name) => ({ name, entry: find('fiz.motors', name) })),
    { name: distanceSensor, entry: find('fiz.distance', distanceSensor) },
  ]
  for (const { name: device, entry } of lensControl) {
    const power = String(deviceValue(entry, 'powerSource') ?? '').toLowerCase()
    if (power === 'motor controller' && !controllers.length && knowsControllers)
      warn('needsController', 'error', { device })
    // A gimbal whose brand is not known passes; only a missing one or a different brand is
    // flagged.
    if (power === 'gimbal' && (!gimbal || (gimbalBrand && gimbalBrand !== entry?.brand)))
      warn('needsGimbal', 'error', { device, brand: entry?.brand ?? '' })
  }

  const payload = payloadKg(find('gimbals', gimbal))
  // An unknown weight counts as 0, so the sum can be too low but raises no false alarm. A 3000 g
  // body gives 3 kg, too much for a payload of 2 kg.
  const weights = [
    find('cameras', camera),
    screen,
    findPackageDevice(catalog, 'wirelessTransmitter', wirelessTransmitter),
    ...fizMotors.map((name) => find('fiz.motors', name)),
  ].map((entry) => deviceNumber(entry, 'weight_g') ?? 0)
  const weight = weights.reduce((sum, grams) => sum + grams, 0) / 1000
  if (payload && weight > payload) {
    warn('gimbalOverloaded', 'error', {
      gimbal,
      weight: formatWeight(weight * 1000),
      payload: formatWeight(payload * 1000),
    })
  }
  if (ringGrip && !gimbal) warn('ringGripWithoutGimbal', 'warning', { ringGrip })
  return warnings
}
