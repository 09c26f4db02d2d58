import {
  catalogDeviceIdAt,
  deviceValue,
  findDevice,
  misfitPlate,
  normalizeBatteryMount,
  resolvePlate,
} from '@/data/devices'
import { isRecord } from '@/shared/utils/plain'
import type { CameraPackage, DeviceCatalog, ProjectCart, SelectedLens } from '@/types'
import { mediaDeviceId } from '../requirements/mediaChoices'
import {
  buildFilterItems,
  buildLensControlItems,
  buildLensItems,
  buildMediaItems,
  packageNote,
  type RequiredItem,
  requirementNote,
} from '../requirements/requirementItems'

type Catalog = DeviceCatalog | null | undefined

/** Gear that a camera package or a requirement asks for. */
export interface GearNeed {
  category: string
  name: string
  quantity: number
  /** Whether the quantity is known for sure; else it stands for new rows only. */
  forceQuantity: boolean
  /** Whether the quantity is one that a person typed into the package. */
  isTyped?: boolean
  /** The details; absent where the package has nothing to say about them. */
  details?: string
  deviceLibraryItemId?: string
  /** Labels of the cameras that need it: "A Cam". */
  cameras: string[]
  /** Whether only a row that is there stays: without the catalogue nobody knows whether the gear is needed. */
  onlyIfPresent?: boolean
}

/** The single devices of a package, in the order of the categories that they go into. */
const deviceSlots: readonly {
  read: (entry: CameraPackage) => unknown
  category: string
  tables: string[]
}[] = [
  { read: (entry) => entry.camera, category: 'Camera', tables: ['cameras'] },
  {
    read: (entry) => entry.matteboxFilter?.mattebox,
    category: 'Mattebox + Filter',
    tables: ['accessories.matteboxes'],
  },
  { read: (entry) => entry.gimbal, category: 'Camera Support', tables: ['gimbals'] },
  {
    read: (entry) => entry.ringGrip,
    category: 'Camera Support',
    tables: ['accessories.cameraSupport', 'accessories.rigging'],
  },
  {
    read: (entry) => rigging(entry).cameraHandle,
    category: 'Camera Accessories',
    tables: ['accessories.rigging'],
  },
  {
    read: (entry) => rigging(entry).viewfinderExtension,
    category: 'Camera Accessories',
    tables: ['accessories.rigging'],
  },
  {
    read: (entry) => entry.monitor,
    category: 'Monitoring',
    tables: ['monitors', 'directorMonitors', 'videoAssist'],
  },
  { read: (entry) => entry.wirelessTransmitter, category: 'Monitoring', tables: ['video', 'iosVideo'] },
  {
    read: (entry) => entry.videoDistribution?.backup,
    category: 'Monitoring',
    tables: ['video', 'iosVideo'],
  },
  { read: (entry) => entry.batteryHotswap, category: 'Power', tables: ['batteryHotswaps'] },
]

const rigging = ({ rigging: value }: CameraPackage) => (isRecord(value) ? value : {})

const namesIn = (value: unknown): string[] =>
  (Array.isArray(value) ? value : [value])
    .map((entry) => (typeof entry === 'string' ? entry.trim() : ''))
    .filter((name) => name && name !== 'None')

function libraryId(catalog: Catalog, tables: readonly string[], name: string): string | undefined {
  for (const table of tables) {
    const id = catalogDeviceIdAt(catalog, table.split('.'), name)
    if (id) return id
  }
  return undefined
}

const isOwnNote = (notes: string) => notes !== requirementNote && notes !== packageNote

const needOf = (item: RequiredItem, cameras: string[], id?: string, details?: string): GearNeed => ({
  category: item.category,
  name: item.name,
  quantity: item.qty,
  forceQuantity: true,
  cameras,
  ...(details !== undefined && { details }),
  ...(id && { deviceLibraryItemId: id }),
})

const noteOf = ({ notes }: RequiredItem) => (isOwnNote(notes) ? notes : '')

/** The plate that lets a camera carry a battery which its own mount does not take. */
function plateNeed(entry: CameraPackage, cameras: string[], catalog: Catalog): GearNeed[] {
  if (!entry.camera) return []
  const camera = findDevice(catalog, 'cameras', entry.camera)
  const battery = findDevice(catalog, 'batteries', entry.battery)
  const plate = resolvePlate(camera, namesIn(entry.batteryPlate)[0], battery)
  const power = deviceValue(camera, 'power')
  const plates = isRecord(power) && Array.isArray(power.batteryPlateSupport) ? power.batteryPlateSupport : []
  const way = plates.filter(isRecord).find(({ type }) => normalizeBatteryMount(type) === plate)?.mount
  if (!plate || (camera && way !== 'adapted' && way !== 'optional')) return []
  const name = `${plate} Battery Plate`
  const id = libraryId(catalog, ['accessories.batteryPlates'], name)
  const need = needOf({ name, qty: 1, category: 'Power', notes: '' }, cameras, id)
  return [{ ...need, onlyIfPresent: !camera }]
}

function batteryNeed(
  entry: CameraPackage,
  cameras: string[],
  catalog: Catalog,
  needed: number | undefined,
): GearNeed[] {
  const [name] = namesIn(entry.battery)
  const own = Number(entry.batteryCount ?? Number.NaN)
  if (!name || own === 0) return []
  // One that does not fit stays on the list, where it is marked; a list without any battery would go out unnoticed.
  const count = own > 0 ? own : misfitPlate(entry, catalog) ? 1 : needed
  const item = { name, qty: count ?? 1, category: 'Camera Batteries', notes: '' }
  return [
    {
      ...needOf(item, cameras, libraryId(catalog, ['batteries'], name)),
      forceQuantity: count !== undefined,
      isTyped: own > 0,
    },
  ]
}

/** Everything that one package asks for, apart from lenses, which belong to the project. */
export function packageNeeds(
  entry: CameraPackage,
  cameraLabel: string,
  catalog: Catalog,
  batteriesNeeded: number | undefined,
): GearNeed[] {
  const cameras = [cameraLabel]
  const devices = deviceSlots.flatMap(({ read, category, tables }) =>
    namesIn(read(entry)).map((name) =>
      needOf({ name, qty: 1, category, notes: '' }, cameras, libraryId(catalog, tables, name)),
    ),
  )
  const lensControl = [
    ...namesIn(entry.fizMotors),
    ...namesIn(entry.fizControllers),
    ...namesIn(entry.distanceSensor),
  ]
  const fizTables = ['fiz.motors', 'fiz.controllers', 'fiz.handUnits', 'fiz.distance']
  return [
    ...devices,
    ...buildFilterItems({ filters: entry.matteboxFilter?.filters }).map((item) =>
      needOf(item, cameras, undefined, noteOf(item)),
    ),
    ...buildLensControlItems({ lensControl }, catalog).map((item) =>
      needOf(item, cameras, libraryId(catalog, fizTables, item.name)),
    ),
    ...buildMediaItems({ storageMedia: entry.storageMedia }).map((item) => ({
      ...needOf(item, cameras, mediaDeviceId(catalog, item.name) ?? undefined, noteOf(item)),
      isTyped: true,
    })),
    ...batteryNeed(entry, cameras, catalog, batteriesNeeded),
    ...plateNeed(entry, cameras, catalog),
  ]
}

/** A lens is there once, however many cameras share it. */
export const lensNeeds = (lens: SelectedLens, cameras: string[], catalog: Catalog): GearNeed[] =>
  buildLensItems({ lenses: [lens] }).map((item) =>
    needOf(item, cameras, libraryId(catalog, ['lenses'], item.name), noteOf(item)),
  )

/** A cart without a device is the crew's own and on nobody's list. */
export const cartNeeds = ({ deviceId, deviceName }: ProjectCart): GearNeed[] =>
  namesIn(deviceName).map((name) => needOf({ name, qty: 1, category: 'Carts', notes: '' }, [], deviceId))
