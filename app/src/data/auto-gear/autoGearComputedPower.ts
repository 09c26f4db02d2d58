import {
  batteryMountOf,
  deviceNumber,
  deviceTable,
  deviceValue,
  feedsLensControl,
  findCable,
  misfitPlate,
  normalizeBatteryMount,
  portTypes,
  powerInputs,
  powerOutputs,
  resolvePlate,
} from '@/data/devices'
import type { RequiredItem } from '@/data/projects'
import { reportWarn } from '@/shared/services/logger'
import type { AutoGearContext } from './autoGearContext'
import { byCamera } from './byCamera'
import { type Catalog, lookUp, lookUpIn, type MonitorSize, monitorTables } from './deviceLookup'
import { defaultBatteries } from './logicBlocks'
import { readDistributedMonitor } from './videoDistribution'

type BatteryContext = Partial<AutoGearContext>

/** Batteries that want a charger: those of the camera and those of the monitors that get its picture. */
export function countChargerSlots({ batteryCount, videoDistribution = [] }: BatteryContext) {
  const camCount = Number(batteryCount) || 1
  let monCount = 0
  for (const entry of videoDistribution) {
    if (/monitor(?: \d+")? handheld$/i.test(entry)) monCount += 3
    if (Number(/Monitor (\d+(?:\.\d+)?)/.exec(entry)?.[1]) > 10 && !/handheld$/i.test(entry)) monCount += 4
  }
  return { camCount, monCount, total: camCount + monCount }
}

/** As few chargers as hold all batteries at once; a size that the catalogue lacks is left out. */
function chargersFor(mount: string, batteries: number, catalog: Catalog): RequiredItem[] {
  const chargers = Object.entries(deviceTable(catalog, 'accessories.chargers'))
  const needs = [
    [4, Math.floor(batteries / 4)],
    [2, Math.floor((batteries % 4) / 2)],
    [1, batteries % 2],
  ] as const
  return needs.flatMap(([slots, qty]) => {
    const charger = chargers.find(
      ([, device]) => batteryMountOf(device) === mount && deviceNumber(device, 'slots') === slots,
    )
    return qty > 0 && charger
      ? [{ name: charger[0], qty, category: 'Chargers', notes: `${mount} charger` }]
      : []
  })
}

const batteryMount = (name: unknown, catalog: Catalog): string =>
  normalizeBatteryMount(deviceValue(lookUp(catalog, 'batteries', name), 'mount_type'))

/** Whether the catalogue tells which chargers a camera's battery needs; for one that does not fit nobody orders any. */
export const knowsChargers = (
  { batteries = [], _packagesRaw = [] }: BatteryContext,
  catalog: Catalog,
): boolean =>
  batteries.every((name) => batteryMount(name, catalog)) &&
  !_packagesRaw.some((entry) => misfitPlate(entry, catalog))

/** How many batteries of each mount one camera and its monitors have to charge. */
function baysFor(context: BatteryContext, catalog: Catalog): Map<string, number> {
  const bays = new Map<string, number>()
  const [batteryName] = context.batteries ?? []
  const battery = lookUp(catalog, 'batteries', batteryName)
  if (!battery) return bays
  const mount = batteryMount(batteryName, catalog)
  if (!mount) {
    reportWarn({
      message: 'Battery catalog entry missing mount_type — charger suggestions skipped',
      source: 'autoGearComputedPower.suggestChargers',
      context: { batteryName },
    })
    return bays
  }
  if (!knowsChargers(context, catalog)) return bays
  bays.set(mount, countChargerSlots(context).camCount)
  // Monitors have batteries of their own, whatever the camera carries, and no charger takes those of another mount.
  const mountFor = (size: MonitorSize) =>
    batteryMount(monitorBattery(context, size), catalog) || (mount === 'B-Mount' ? 'V-Mount' : mount)
  for (const entry of context.videoDistribution ?? []) {
    const { monCount } = countChargerSlots({ videoDistribution: [entry] })
    const monitorMount = mountFor(readDistributedMonitor(entry)?.size ?? 'small')
    if (monCount) bays.set(monitorMount, (bays.get(monitorMount) ?? 0) + monCount)
  }
  // Those of the focus monitor take turns with others, where a charger fits.
  if (context.lensControl?.length && !bays.has(mountFor('small'))) bays.set(mountFor('small'), 3)
  return bays
}

/** Cameras that work side by side share their chargers: all batteries count together. */
export function suggestChargers(context: BatteryContext, catalog: Catalog): RequiredItem[] {
  const bays = new Map<string, number>()
  for (const camera of byCamera(context, catalog)) {
    for (const [mount, count] of baysFor(camera, catalog)) bays.set(mount, (bays.get(mount) ?? 0) + count)
  }
  return [...bays].flatMap(([mount, batteries]) => chargersFor(mount, batteries, catalog))
}

export const monitorBattery = (context: BatteryContext, size: MonitorSize): string => {
  const field = size === 'small' ? 'smallMonitorBattery' : 'largeMonitorBattery'
  return context[field] || defaultBatteries[field]
}

/** Batteries for the monitors that get the picture; the camera's own come with its package. */
export function suggestBatteries(context: BatteryContext): RequiredItem[] {
  return (context.videoDistribution ?? []).flatMap((entry) => {
    const monitor = readDistributedMonitor(entry)
    if (!monitor) return []
    return [
      {
        name: monitorBattery(context, monitor.size),
        qty: monitor.size === 'large' ? 4 : 3,
        category: 'Monitoring Batteries',
        notes: `${monitor.label} Power`,
      },
    ]
  })
}

export const focusMonitor = ({ defaultFocusMonitor }: BatteryContext): string =>
  defaultFocusMonitor || 'TV Logic F7HS'

function plateFor(batteryName: string, monitorLabel: string, catalog: Catalog): RequiredItem[] {
  const mount = batteryMount(batteryName, catalog)
  const plate = Object.entries(deviceTable(catalog, 'accessories.batteryPlates')).find(
    ([, device]) => mount && batteryMountOf(device) === mount,
  )
  if (!plate) return []
  const notes = `${batteryName} battery plate for ${monitorLabel}`
  return [{ name: plate[0], qty: 1, category: 'Power', notes }]
}

/** The cameras whose focus is pulled by remote control: each has an assistant who needs to see its picture. */
export function withRemoteFocus(context: BatteryContext, catalog: Catalog): BatteryContext[] {
  if (!context.lensControl?.length) return []
  const cameras = byCamera(context, catalog).filter(({ lensControl }) => lensControl?.length)
  return cameras.length ? cameras : [context]
}

/** The plates by which monitors away from the camera carry their batteries. */
export function suggestPowerPlates(context: BatteryContext, catalog: Catalog): RequiredItem[] {
  const plates = byCamera(context, catalog).flatMap((camera) =>
    (camera.videoDistribution ?? []).flatMap((entry) => {
      const monitor = readDistributedMonitor(entry)
      return monitor ? plateFor(monitorBattery(camera, monitor.size), monitor.label, catalog) : []
    }),
  )
  const focusPlates = withRemoteFocus(context, catalog).flatMap((camera) =>
    plateFor(monitorBattery(camera, 'small'), focusMonitor(camera), catalog),
  )
  return [...plates, ...focusPlates]
}

/** One cable and one spare for every device that takes its power from the camera or its battery. */
export function suggestPowerCables(context: BatteryContext, catalog: Catalog): RequiredItem[] {
  const camera = lookUp(catalog, 'cameras', context.cameras?.[0])
  const battery = lookUp(catalog, 'batteries', context.batteries?.[0])
  const mount = battery
    ? normalizeBatteryMount(deviceValue(battery, 'mount_type'))
    : resolvePlate(camera, context._packagesRaw?.[0]?.batteryPlate)
  const outputs = powerOutputs(camera, mount)
  const cableFor = (inputs: readonly string[], kind: 'power' | 'fiz') => {
    // Outputs are tried in the order in which devices are fed: from the camera first.
    for (const output of outputs) {
      for (const input of inputs) {
        const cable = findCable(catalog, kind, output, input)
        if (cable) return cable
      }
    }
    return undefined
  }
  const suggest = (device: string, cable: string | undefined): RequiredItem[] =>
    cable ? [{ name: cable, qty: 2, category: 'Power', notes: `Power for ${device}` }] : []

  const devices = [
    ...(context.onboardMonitors ?? context.monitors ?? []).map((name) => ({ name, tables: monitorTables })),
    ...(context.wireless ?? []).map((name) => ({ name, tables: ['video', 'iosVideo'] })),
  ].flatMap(({ name, tables }) => {
    // Where a D-Tap stands among the inputs, the cable with that plug comes with the device.
    const inputs = powerInputs(lookUpIn(catalog, tables, name)).filter((input) => input !== 'D-Tap')
    return suggest(name, cableFor(inputs, 'power'))
  })

  // Motors in a chain share one supply: the camera's own port for lens control, or one cable to the battery.
  const motor = context.lensControl?.find((name) => lookUp(catalog, 'fiz.motors', name))
  const motorDevice = lookUp(catalog, 'fiz.motors', motor)
  if (!motor || feedsLensControl(camera, motorDevice)) return devices
  return [...devices, ...suggest(motor, cableFor(portTypes(motorDevice, 'fizConnectors'), 'fiz'))]
}
