import { dayMs } from '@common/wallTime'
import { typesIn } from '@/data/devices'
import { assignCameraPackageLetters, type CameraLetter } from '@/data/projects'
import { reportWarn } from '@/shared/services/logger'
import { ownValue } from '@/shared/utils/plain'
import { list, nameKey, trimmedText } from '@/shared/utils/shape'
import type { CameraPackage, Category, GearItem, HardwareDefaults, Project, SchedulePeriod } from '@/types'
import {
  type DeviceContext,
  emptyDeviceContext,
  extractContextProperties,
  extractLensMeasures,
} from './autoGearEngineExtractors'
import { type Catalog, resolveMediaFormats } from './deviceLookup'
import { builtInHardware, overridesHardware, resolveHardwareDefaults } from './hardwareDefaults'
import {
  emptyPackageContext,
  lensName,
  mergePackages,
  names,
  type PackageContext,
  type PackageScope,
  selectCameraPackages,
} from './packageContext'
import { extractProviderContext, type ProviderContext } from './providerContext'

/** The facts of a project that rules test and from which suggestions are computed. */
export interface AutoGearContext extends PackageContext, DeviceContext, ProviderContext, HardwareDefaults {
  transportationCars: unknown[]
  recordingMediaCategory: string
  codec: string
  sensorMode: string
  recordingResolution: string
  /** The monitors of the packages alone. */
  onboardMonitors: string[]
  gearListWirelessTx: string[]
  wirelessReceivers: string[]
  shootingDays: number
  crewMembers: string[]
  crewRoles: string[]
  vehicleTypes: string[]
  vehicleTransmissions: string[]
  vehicleShelfs: string[]
  cartDeviceIds: string[]
  cartAccessoryIds: string[]
  storageMediaTypes: string[]
  storageMediaResolved: string[]
  /** The standard devices of cameras that name none of their own. The context itself has those of one that does. */
  hardwareOfAll?: HardwareDefaults
  _packagesRaw?: CameraPackage[]
  _packageIndexOffset?: number
  /** Package id to the letter that rows store. */
  cameraLetters?: ReadonlyMap<string, CameraLetter>
  cameraColors?: unknown
  /** How many of a device stand on the gear list, without what rules added; by its name in small letters. */
  listedUnits?: Readonly<Record<string, number>>
}

export const emptyContext = (): AutoGearContext => ({
  ...emptyPackageContext(),
  ...emptyDeviceContext(),
  ...extractProviderContext([]),
  ...builtInHardware,
  transportationCars: [],
  recordingMediaCategory: 'Media',
  codec: '',
  sensorMode: '',
  recordingResolution: '',
  onboardMonitors: [],
  gearListWirelessTx: [],
  wirelessReceivers: [],
  shootingDays: 0,
  crewMembers: [],
  crewRoles: [],
  vehicleTypes: [],
  vehicleTransmissions: [],
  vehicleShelfs: [],
  cartDeviceIds: [],
  cartAccessoryIds: [],
  storageMediaTypes: [],
  storageMediaResolved: [],
})

const distinct = <T>(values: readonly T[]): T[] => [...new Set(values)]

const categoryRoles = {
  camera: { category: 'Camera', list: 'cameras' },
  monitoring: { category: 'Monitoring', list: 'monitors' },
  lds: { category: 'FIZ', list: 'lensControl' },
  cameraBatteries: { category: 'Camera Batteries', list: 'batteries' },
} as const

/** Lists with names from the gear list, where a category holds more than its devices: media stand under "Camera". */
export const mixedLists: ReadonlySet<string> = new Set(Object.values(categoryRoles).map(({ list }) => list))

/** Adds what stands on the gear list without being chosen in a package; it changes the context. */
export function mergeGearListIntoContext(context: AutoGearContext, project: Project): void {
  const chosen = project.projectRequirements?.cameraPackageCategories
  const lists = new Map(
    Object.entries(categoryRoles).map(([role, { category, list }]) => [
      nameKey(ownValue(chosen, role)) || nameKey(category),
      list,
    ]),
  )
  const known = new Map<string[], Set<string>>()
  const add = (list: string[], name: string) => {
    const seen = known.get(list) ?? new Set(list.map(nameKey))
    known.set(list, seen)
    if (!name || seen.has(nameKey(name))) return
    seen.add(nameKey(name))
    list.push(name)
  }
  const units = new Map<string, number>()
  for (const category of list(project.categories) as Category[]) {
    const names = lists.get(nameKey(category?.name))
    for (const item of list(category?.items) as GearItem[]) {
      // What rules added must not set off further rules at the next run.
      if (item?.addedByRuleId) continue
      const name = trimmedText(item?.name)
      const key = nameKey(name)
      units.set(key, (units.get(key) ?? 0) + (Number(item?.quantity) || 1))
      if (names) add(context[names], name)
      if (/ (tx|transmitter)$/i.test(name)) add(context.gearListWirelessTx, name)
      if (/ (rx|receiver)$/i.test(name)) add(context.wirelessReceivers, name)
    }
  }
  context.listedUnits = Object.fromEntries(units)
}

export function computeShootingDays(project: Project): number {
  let days = 0
  for (const period of list(project.shootSchedule?.shootingPeriods) as SchedulePeriod[]) {
    if (!period?.start) continue
    const { start, end } = period
    const length = Date.parse(end || start) - Date.parse(start)
    if (Number.isNaN(length)) {
      reportWarn({
        message: 'Invalid shooting period dates — skipping in day count',
        source: 'autoGearEngine.computeShootingDays',
        context: { start, end, projectId: project.id },
      })
    } else days += Math.max(1, Math.round(length / dayMs) + 1)
  }
  return days
}

/** What hangs on the lists of a package or of all together. */
const derivedFields = (fields: PackageContext) => {
  const storageMediaTypes = distinct(typesIn(fields.storageMedia, ['mediaType']))
  return {
    codec: fields.codecs[0] ?? '',
    sensorMode: fields.sensorModes[0] ?? '',
    recordingResolution: fields.recordingResolutions[0] ?? '',
    onboardMonitors: [...fields.monitors],
    storageMediaTypes,
    storageMediaResolved: distinct(storageMediaTypes.flatMap(resolveMediaFormats)),
  }
}

/** What belongs to the project and to none of its packages. */
function projectFields(project: Project) {
  const requirements = project.projectRequirements
  const lenses = list(requirements?.lenses?.selectedLenses)
  const crew = [...list(project.crew), ...list(project.temporaryCrew)]
  const cars = list(requirements?.transportation?.cars)
  const vehicles = cars.length ? cars : list(requirements?.vehicles)
  const carts = list(project.cartsAccessories)
  const fieldOf = (list: unknown[], field: string) =>
    distinct(names(...list.flatMap((entry) => ownValue(entry, field))))
  return {
    lenses: lenses.map(lensName).filter(Boolean),
    lensesDetailed: lenses,
    crewMembers: fieldOf(crew, 'name'),
    crewRoles: fieldOf(crew, 'role'),
    transportationCars: vehicles,
    vehicleTypes: fieldOf(vehicles, 'type'),
    vehicleTransmissions: fieldOf(vehicles, 'transmission'),
    vehicleShelfs: fieldOf(vehicles, 'shelfs'),
    cartDeviceIds: fieldOf(carts, 'deviceId'),
    cartAccessoryIds: fieldOf(carts, 'accessories'),
    shootingDays: computeShootingDays(project),
  }
}

export interface ContextOptions {
  globalHardwareDefaults?: unknown
  /** The user's preference for the colours of cameras. */
  cameraColors?: unknown
}

/** Turns a project into the facts that rules test. Built afresh by every call; nothing of the project is changed. */
export function buildProjectContext(
  project: Project | null | undefined,
  catalog?: Catalog,
  scope: PackageScope = 'merged',
  { globalHardwareDefaults, cameraColors }: ContextOptions = {},
): AutoGearContext {
  if (!project) return emptyContext()
  const { packages, merged } = selectCameraPackages(project, scope, catalog)
  if (scope === 'temporary' && !packages.length) return emptyContext()
  const own = projectFields(project)
  const powerPreferences = [...packages, project.cameraPackage]
    .map((entry) => ownValue(entry, 'powerPrefs'))
    .find(overridesHardware)
  const context: AutoGearContext = {
    ...emptyContext(),
    ...merged,
    ...derivedFields(merged),
    ...own,
    lenses: [...merged.lenses, ...own.lenses],
    lensesDetailed: [...merged.lensesDetailed, ...own.lensesDetailed],
    ...extractProviderContext(project.categories),
    ...resolveHardwareDefaults(powerPreferences, globalHardwareDefaults),
    hardwareOfAll: resolveHardwareDefaults(undefined, globalHardwareDefaults),
    cameraLetters: assignCameraPackageLetters(project),
  }
  if (scope !== 'temporary') mergeGearListIntoContext(context, project)
  if (catalog) extractContextProperties(context, catalog)
  if (packages.length) context._packagesRaw = packages
  if (typeof cameraColors === 'object' && cameraColors) context.cameraColors = cameraColors
  return context
}

/** The context of a single package: its own devices, with the project around them. */
export function buildPackageContext(
  cameraPackage: CameraPackage,
  base: AutoGearContext,
  catalog?: Catalog,
  indexOffset = 0,
): AutoGearContext {
  const own = mergePackages([cameraPackage], catalog)
  const hasLenses = own.lenses.length > 0
  const context: AutoGearContext = {
    ...base,
    ...own,
    ...derivedFields(own),
    ...(!hasLenses && { lenses: base.lenses, lensesDetailed: base.lensesDetailed }),
    ...resolveHardwareDefaults(cameraPackage.powerPrefs, base.hardwareOfAll ?? base),
    _packagesRaw: [cameraPackage],
    _packageIndexOffset: (base._packageIndexOffset ?? 0) + indexOffset,
  }
  return catalog && hasLenses ? { ...context, ...extractLensMeasures(context.lenses, catalog) } : context
}
