import { deviceTable, deviceValue, powerInputs, typesIn } from '@/data/devices'
import type { RequiredItem } from '@/data/projects'
import { isRecord } from '@/shared/utils/plain'
import { nameKey, trimmedText } from '@/shared/utils/shape'
import {
  suggestFizCables,
  suggestMonitorCables,
  suggestSunHoods,
  suggestTransmitterCables,
} from './autoGearComputedCables'
import { suggestMediaReaders } from './autoGearComputedMedia'
import {
  focusMonitor,
  monitorBattery,
  suggestBatteries,
  suggestChargers,
  suggestPowerCables,
  suggestPowerPlates,
  withRemoteFocus,
} from './autoGearComputedPower'
import type { AutoGearContext } from './autoGearContext'
import { byCamera } from './byCamera'
import { type Catalog, isTransmission, lookUp, lookUpAll, type MonitorSize } from './deviceLookup'
import { isIosVideo, readDistributedMonitor } from './videoDistribution'

type Context = Partial<AutoGearContext>

const suggestion = (name: string, qty: number, category: string, notes: string): RequiredItem => ({
  name,
  qty,
  category,
  notes,
})

/** What sends the camera's picture to phones and tablets. */
export const buildIosVideoKit = ({ defaultIosVideo }: Context): RequiredItem[] => [
  suggestion(defaultIosVideo || 'Accsoon CineEye 2S Pro TX', 1, 'Monitoring', 'IOS Video Tx'),
  suggestion('BNC Cable 0.3 m', 2, 'Monitoring Support', 'IOS Video cable'),
  suggestion('D-Tap to LEMO 2-pin', 2, 'Monitoring Support', 'IOS Video power'),
]

/** The receiver that belongs to the first transmitter of the context. */
function matchingReceiver({ wireless = [], monitors = [] }: Context, catalog: Catalog) {
  const transmitters = lookUpAll(catalog, ['video', 'monitors'], [...wireless, ...monitors])
  for (const transmitter of transmitters) {
    const name =
      trimmedText(deviceValue(transmitter, 'matchingReceiver')) ||
      trimmedText(transmitter.name).replace(/\bTX$/i, 'RX')
    const receiver = lookUp(catalog, 'wirelessReceivers', name)
    if (receiver) return { name: trimmedText(receiver.name) || name, connector: powerInputs(receiver)[0] }
  }
  return undefined
}

export interface MonitorKitOptions {
  size: MonitorSize
  /** "Director"; it stands in the notes. */
  role: string
  monitorOverride?: string
  addCage?: boolean
}

/** A monitor away from the camera with everything that makes it run. */
export function buildMonitorKit(
  context: Context,
  catalog: Catalog,
  { size, role, monitorOverride, addCage = size === 'small' }: MonitorKitOptions,
): RequiredItem[] {
  const standard =
    size === 'small'
      ? context.defaultSmallMonitor || 'SmallHD Ultra 7'
      : context.defaultLargeMonitor || 'SmallHD Cine 18'
  const receiver = matchingReceiver(context, catalog)
  return [
    suggestion(monitorOverride || standard, 1, 'Monitoring', `${role} Monitor`),
    ...(addCage
      ? [suggestion('7" handheld Cage with handles', 1, 'Camera Support', `${role} Monitor support`)]
      : []),
    ...(receiver ? [suggestion(receiver.name, 1, 'Monitoring', `Matching RX for ${role}`)] : []),
    suggestion(monitorBattery(context, size), 3, 'Monitoring Batteries', `${role} Monitor Power`),
    ...(receiver?.connector
      ? [suggestion(`D-Tap to ${receiver.connector}`, 2, 'Monitoring Support', `${role} RX Power`)]
      : []),
    suggestion('BNC Cable 0.3 m', 2, 'Monitoring Support', `${role} Video In`),
  ]
}

/** The kits of all who get a camera's picture. Their batteries are those of `suggestBatteries`. */
const suggestVideoDistributionMonitors = (context: Context, catalog: Catalog): RequiredItem[] =>
  byCamera(context, catalog).flatMap((camera) =>
    (camera.videoDistribution ?? []).flatMap((entry) => {
      if (isIosVideo(entry)) return buildIosVideoKit(camera)
      const monitor = readDistributedMonitor(entry)
      if (!monitor) return []
      return buildMonitorKit(camera, catalog, {
        size: monitor.size,
        role: monitor.role || 'Video',
        addCage: monitor.isHandheld,
      }).filter(({ category }) => category !== 'Monitoring Batteries')
    }),
  )

/** Whoever pulls focus by remote control needs to see the picture. */
function suggestFocusMonitor(context: Context, catalog: Catalog): RequiredItem[] {
  return withRemoteFocus(context, catalog).flatMap((camera) =>
    buildMonitorKit(camera, catalog, { size: 'small', role: 'Focus', monitorOverride: focusMonitor(camera) }),
  )
}

/** Body rigs and vests as chosen, and the parts of the tripod that was asked for. */
function suggestCameraSupport(context: Context, catalog: Catalog): RequiredItem[] {
  const { cameraSupport = [], tripodHeads = [], tripodBowls = [], tripodTypes = [], spreaders = [] } = context
  const category = 'Camera Support'
  const bowl = (tripodBowls[0] ?? '').replace(/ bowl$/i, '')
  const named = (name: string) =>
    Object.keys(deviceTable(catalog, 'accessories.cameraSupport')).find(
      (known) => nameKey(known) === nameKey(name),
    )
  return [
    ...cameraSupport.map(({ name, notes }) => suggestion(name, 1, category, notes)),
    ...tripodHeads.map((head) => suggestion(named(head) ?? `${head} fluid head`, 1, category, bowl)),
    ...tripodTypes.map((type) => {
      const name = `${type} ${bowl}`.trim()
      return suggestion(named(name) ?? name, 1, category, '')
    }),
    ...spreaders
      .filter((spreader) => !/^no\b/i.test(spreader))
      .map((spreader) => suggestion(named(spreader) ?? spreader, 1, category, '')),
  ]
}

export const vehicleCategory = 'Vehicles'
const transmissions = ['Automatic', 'Manual']

export function buildVehicleItems({ transportationCars = [] }: Context): RequiredItem[] {
  return transportationCars.filter(isRecord).flatMap((car) => {
    const name = trimmedText(car.type)
    if (!name) return []
    const transmission = transmissions.find((known) => known === car.transmission) ?? 'Manual'
    const shelfs = typesIn(car.shelfs)
    const notes = [transmission, ...(shelfs.length ? [`Shelfs: ${shelfs.join(', ')}`] : [])].join(' · ')
    return [suggestion(name, 1, vehicleCategory, notes)]
  })
}

export interface ComputedAction {
  /** English; screens look it up in "autoGear.computedActions". */
  label: string
  /** What the action adds, in a few words; screens look it up in "autoGear.computedAbout". */
  about: string
  /** What the action looks at, in a few words; screens look it up in "autoGear.computedSources". */
  source: string
  /** Runs for each camera package by itself; its gear belongs to that camera. */
  perPackage?: true
  /** Whether the people at a camera have the gear in their hands: another camera needs its own, also for a day. */
  isInHand?: true
  /**
   * Whether the gear comes in sizes that stand in for each other: what is missing is told by the bays. All cameras share it,
   * and it belongs to none of them.
   */
  isInBays?: true
  /** The facts on which its result hangs. */
  reads: readonly (keyof AutoGearContext)[]
  compute: (context: Context, catalog: Catalog) => RequiredItem[]
}

/** Suggestions that a rule can name in place of items. */
export const computedActions: Readonly<Record<string, ComputedAction>> = {
  suggestChargers: {
    label: 'Chargers',
    about: 'Bays for all batteries at once',
    source: 'Looks at the batteries and their number',
    perPackage: true,
    isInBays: true,
    reads: [
      'batteries',
      'batteryCount',
      'videoDistribution',
      'lensControl',
      'smallMonitorBattery',
      'largeMonitorBattery',
    ],
    compute: suggestChargers,
  },
  suggestBatteries: {
    label: 'Monitor batteries',
    about: '3 for a small monitor, 4 for a large one',
    source: 'Looks at the monitors away from the camera',
    perPackage: true,
    isInHand: true,
    reads: ['videoDistribution', 'smallMonitorBattery', 'largeMonitorBattery'],
    compute: suggestBatteries,
  },
  suggestPowerCables: {
    label: 'Power cables',
    about: 'One and a spare for each device on the camera',
    source: 'Looks at the battery and the devices on the camera',
    perPackage: true,
    reads: ['cameras', 'onboardMonitors', 'wireless', 'lensControl', 'batteries'],
    compute: suggestPowerCables,
  },
  suggestMonitorCables: {
    label: 'Monitor cables and sun hoods',
    about: 'SDI or HDMI with a spare, also for the transmitter, and a hood for each monitor',
    source: 'Looks at the camera, its monitor and wireless video',
    perPackage: true,
    reads: ['cameras', 'onboardMonitors', 'wireless'],
    compute: (context, catalog) => [
      ...suggestMonitorCables(context, catalog),
      ...suggestTransmitterCables(context, catalog),
      // Without a camera package the monitors are what the gear list has beside them: transmitters, too.
      ...suggestSunHoods({ monitors: context.monitors?.filter((name) => !isTransmission(catalog, name)) }),
    ],
  },
  suggestFizCables: {
    label: 'Lens control cables',
    about: 'From motor to motor, with a spare',
    source: 'Looks at the motors and controllers',
    perPackage: true,
    reads: ['cameras', 'lensControl'],
    compute: suggestFizCables,
  },
  suggestPowerPlates: {
    label: 'Battery plates for monitors',
    about: 'For monitors away from the camera',
    source: 'Looks at the monitors away from the camera',
    isInHand: true,
    reads: [
      'videoDistribution',
      'lensControl',
      'smallMonitorBattery',
      'largeMonitorBattery',
      'defaultFocusMonitor',
    ],
    compute: suggestPowerPlates,
  },
  suggestCameraSupport: {
    label: 'Camera support',
    about: 'Body rig, vest and tripod as asked for',
    source: 'Looks at camera support and tripod in the requirements',
    reads: ['cameraSupport', 'tripodHeads', 'tripodBowls', 'tripodTypes', 'spreaders'],
    compute: suggestCameraSupport,
  },
  suggestVideoDistributionMonitors: {
    label: 'Monitors for video distribution',
    about: 'Monitor, receiver and cables for everybody who watches',
    source: 'Looks at who watches, as the requirements say',
    isInHand: true,
    reads: ['videoDistribution', 'wireless', 'defaultSmallMonitor', 'defaultLargeMonitor', 'defaultIosVideo'],
    compute: suggestVideoDistributionMonitors,
  },
  suggestFocusMonitor: {
    label: 'Focus monitor',
    about: 'Where focus is pulled by remote control',
    source: 'Looks at lens control and wireless video',
    isInHand: true,
    reads: ['lensControl', 'wireless', 'defaultFocusMonitor', 'smallMonitorBattery'],
    compute: suggestFocusMonitor,
  },
  suggestMediaReaders: {
    label: 'Card readers',
    about: 'Two for each kind of card',
    source: 'Looks at the kinds of media',
    reads: ['storageMediaTypes'],
    compute: suggestMediaReaders,
  },
  suggestVehicles: {
    label: 'Vehicles',
    about: 'As the requirements list them',
    source: 'Looks at the vehicles in the requirements',
    reads: ['transportationCars'],
    compute: buildVehicleItems,
  },
}

export const findComputedAction = (name: unknown): ComputedAction | undefined =>
  typeof name === 'string' && Object.hasOwn(computedActions, name) ? computedActions[name] : undefined
