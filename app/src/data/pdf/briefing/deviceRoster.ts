import {
  batteriesNeeded,
  codecLoadFactor,
  deviceNumber,
  findPackageDevice,
  formatWatts,
  poweredTables,
  resolveCatalogDevice,
} from '@/data/devices'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { formatQuantity } from '@/shared/utils/quantity'
import { trimmedText } from '@/shared/utils/shape'
import type { CameraPackage, DeviceCatalog } from '@/types'
import type { RosterEntry } from './briefingData'

interface DeviceSlot {
  path: string
  categoryKey: string
  label: RosterEntry['label']
  /** The table of its devices, where they draw no power from the camera. */
  namespace?: string
}

/** Every device that a package can hold. What it holds besides stands on a card of its own. */
export const deviceSlotMap: readonly DeviceSlot[] = [
  { path: 'camera', categoryKey: 'camera', label: ['briefing.slot.camera', 'Camera'] },
  {
    path: 'viewfinder',
    categoryKey: 'camera',
    label: ['briefing.slot.viewfinder', 'Viewfinder'],
    namespace: 'viewfinders',
  },
  { path: 'monitor', categoryKey: 'monitoring', label: ['briefing.slot.monitor', 'Onboard monitor'] },
  {
    path: 'wirelessTransmitter',
    categoryKey: 'monitoring',
    label: ['briefing.slot.transmitter', 'Transmitter'],
  },
  { path: 'fizMotors', categoryKey: 'lensControl', label: ['briefing.slot.motor', 'Motor'] },
  { path: 'fizControllers', categoryKey: 'lensControl', label: ['briefing.slot.controller', 'Controller'] },
  {
    path: 'distanceSensor',
    categoryKey: 'lensControl',
    label: ['briefing.slot.distance', 'Distance sensor'],
  },
  { path: 'batteryPlate', categoryKey: 'power', label: ['briefing.slot.plate', 'Battery plate'] },
  {
    path: 'battery',
    categoryKey: 'power',
    label: ['briefing.slot.battery', 'Battery'],
    namespace: 'batteries',
  },
  {
    path: 'batteryHotswap',
    categoryKey: 'power',
    label: ['briefing.slot.hotswap', 'Hot-swap'],
    namespace: 'batteryHotswaps',
  },
  { path: 'gimbal', categoryKey: 'support', label: ['briefing.slot.gimbal', 'Gimbal'], namespace: 'gimbals' },
  {
    path: 'ringGrip',
    categoryKey: 'support',
    label: ['briefing.slot.ringGrip', 'Ring grip'],
    namespace: 'gimbals',
  },
]

/** Short facts that help to recognise a device and to power it. */
function specsOf(
  catalog: DeviceCatalog | null | undefined,
  { path, namespace }: DeviceSlot,
  name: string,
  codec: string | undefined,
): string[] {
  const device = Object.hasOwn(poweredTables, path)
    ? findPackageDevice(catalog, path as keyof typeof poweredTables, name)
    : resolveCatalogDevice(catalog, namespace, name)
  const fact = (key: string, unit: string) => {
    const value = deviceNumber(device, key)
    return value ? [formatQuantity(value) + unit] : []
  }
  // As in the diagram below it: while it records, a camera draws more for some codecs.
  const load = path === 'camera' ? codecLoadFactor(codec) : 1
  const watts = (deviceNumber(device, 'powerDrawWatts') ?? 0) * load
  return [
    ...fact('screenSizeInches', '″'),
    ...fact('brightnessNits', ' nits'),
    ...fact('capacity', ' Wh'),
    ...fact('pinA', ' A'),
    ...(watts ? [`${formatWatts(watts)} W`] : []),
  ]
}

/** How often each device is there: each is one line with its number. */
function counted(names: readonly string[]): Map<string, number> {
  const counts = new Map<string, number>()
  for (const name of names) {
    if (name) counts.set(name, (counts.get(name) ?? 0) + 1)
  }
  return counts
}

/** What is mounted on a camera, part by part. */
export function buildDeviceRoster(
  pkg: Partial<CameraPackage>,
  catalog: DeviceCatalog | null | undefined,
): RosterEntry[] {
  const notes = ownValue(pkg, 'notes')
  return deviceSlotMap.flatMap((slot) => {
    const { path, categoryKey, label } = slot
    const value = ownValue(pkg, path)
    const names = (Array.isArray(value) ? value : [value]).map((entry) =>
      trimmedText(isRecord(entry) ? entry.name : entry),
    )
    return [...counted(names)].map(([name, quantity], index, devices): RosterEntry => {
      const units = path === 'battery' ? (pkg.batteryCount ?? batteriesNeeded(pkg, catalog)) : quantity
      return {
        category: categoryKey,
        label,
        name,
        specs: specsOf(catalog, slot, name, pkg.codec),
        // One note is about all motors: it stands below the last of them.
        notes: index === devices.length - 1 ? trimmedText(ownValue(notes, path)) : '',
        quantity: units && units > 1 ? units : undefined,
      }
    })
  })
}
