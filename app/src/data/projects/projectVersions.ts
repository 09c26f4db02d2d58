import { timeOf } from '@/shared/utils/dates'
import { isEqual } from '@/shared/utils/difference'
import { nowIso } from '@/shared/utils/plain'
import { mapList, withFields } from '@/shared/utils/shape'
import type {
  Baseline,
  Category,
  GearItem,
  Project,
  ProjectRequirements,
  ProjectSnapshot,
  ProjectVehicle,
  ProviderAssignment,
} from '@/types'
import { mapSuppliers } from './gear-list/mapSuppliers'
import { projectVehicles, withVehicles } from './requirements/vehicles'

type SnapshotSource = Project | ProjectSnapshot

/** What a version keeps: enough to print and to compare, and never older versions inside. */
export function takeSnapshot(source: SnapshotSource): ProjectSnapshot {
  const { name, client, categories = [], temporaryGear = [], projectRequirements } = source
  const { cameraPackages = [], temporaryCameraPackages = [] } = (source.settings ?? {}) as NonNullable<
    Project['settings']
  >
  return {
    name,
    client,
    categories,
    temporaryGear,
    settings: { cameraPackages, temporaryCameraPackages },
    projectRequirements,
  }
}

export interface ExportMark {
  project: Project
  /** Makes the exported state the one against which changes are shown. */
  baselineEnabled?: boolean
  /** Makes this export a version of its own. */
  bumpVersion?: boolean
  exportedAt?: string
  exportVersion?: number
  /** The state that was exported, when the project has changed since. */
  baselineSnapshot?: SnapshotSource
}

/**
 * When a new version was made: after all that are there. The clock of another device may be ahead, and versions that seem
 * to be out of order are numbered anew, while their numbers stand on paper.
 */
function afterVersions({ versionHistory = [] }: Project, time = nowIso()): string {
  const last = Math.max(0, ...versionHistory.map(({ createdAt }) => timeOf(createdAt)))
  return timeOf(time) > last ? time : new Date(last + 1000).toISOString()
}

const versionNumber = (value: unknown): number => Math.max(Math.trunc(Number(value)) || 1, 1)

/** The project after an export; call it once the document is saved, and save the result. */
export function markProjectExported({
  project,
  baselineEnabled = false,
  bumpVersion = false,
  exportedAt,
  exportVersion,
  baselineSnapshot,
}: ExportMark): Project {
  const version = versionNumber(exportVersion ?? project.version)
  const lastExportedAt = exportedAt ?? nowIso()
  const marked = { ...project, lastExportedAt, lastExportedVersion: version, version }
  if (!bumpVersion) return marked
  const createdAt = afterVersions(project, lastExportedAt)
  const snapshot = takeSnapshot(baselineSnapshot ?? project)
  return {
    ...withVersion(marked, { createdAt, version, snapshot }),
    ...(baselineEnabled && { baseline: { createdAt, version, snapshot } }),
  }
}

function withVersion(project: Project, { createdAt, version, snapshot }: Baseline): Project {
  // A number that was exported before is replaced: ids of versions stay unique.
  const earlier = (project.versionHistory ?? []).filter((entry) => entry.version !== version)
  const taken = new Set(earlier.map((entry) => entry.version))
  let next = version + 1
  while (taken.has(next)) next += 1
  return {
    ...project,
    version: next,
    versionHistory: [...earlier, { id: `v${version}`, version, createdAt, snapshot }],
  }
}

const versionOf = (project: Project): Baseline => ({
  createdAt: afterVersions(project),
  version: versionNumber(project.version),
  snapshot: takeSnapshot(project),
})

/** The project with its present state as a version, against which changes are shown. */
export function withKeptVersion(project: Project): Project {
  const baseline = versionOf(project)
  return { ...withVersion(project, baseline), baseline }
}

const setPricesOf = ({ _gearSetPricePerDay, _gearSetPricePerWeek, _gearSetPricePerMonth }: GearItem) => ({
  _gearSetPricePerDay,
  _gearSetPricePerWeek,
  _gearSetPricePerMonth,
})

/** Versions of a shared project travel without prices: what is agreed by now stays. */
function withPresentRates(project: Project, categories: Category[]): Category[] {
  const present = [...project.categories, ...project.temporaryGear]
  const rows = new Map(present.flatMap(({ items }) => items.map((item) => [item.id, item])))
  const rates = new Map<string, Partial<ProviderAssignment>>()
  mapSuppliers(present, (supplier) => {
    const { customRate, agreedRate } = supplier
    rates.set(supplier.id, {
      ...(customRate !== undefined && { customRate }),
      ...(agreedRate !== undefined && { agreedRate }),
    })
    return supplier
  })
  const withSetPrices = (item: GearItem): GearItem => {
    const lacksPrice = item._gearSetId && item._gearSetPricePerDay === undefined
    const row = lacksPrice ? rows.get(item.id) : undefined
    return row && row._gearSetId === item._gearSetId ? withFields(item, setPricesOf(row)) : item
  }
  const priced = categories.map((category) => ({ ...category, items: category.items.map(withSetPrices) }))
  return mapSuppliers(priced, (supplier) =>
    supplier.customRate === undefined && supplier.agreedRate === undefined
      ? withFields(supplier, rates.get(supplier.id) ?? {})
      : supplier,
  )
}

function withPresentDailyRates(project: Project, requirements: ProjectRequirements): ProjectRequirements {
  const present = projectVehicles(project.projectRequirements)
  const rates = new Map(present.map(({ id, dailyRate }) => [id, dailyRate]))
  const vehicles = projectVehicles(requirements)
  const priced = mapList(vehicles, (vehicle): ProjectVehicle => {
    const dailyRate = vehicle.dailyRate ?? rates.get(vehicle.id)
    return dailyRate == null ? vehicle : withFields(vehicle, { dailyRate })
  })
  return priced === vehicles ? requirements : withVehicles(requirements, priced)
}

/** The project with the gear of an older state. The present one becomes a version, unless it is one already. */
export function withVersionBack(project: Project, gear: ProjectSnapshot): Project {
  const present = versionOf(project)
  const isKept = project.versionHistory?.some(({ snapshot }) => isEqual(snapshot, present.snapshot))
  return {
    ...(isKept ? project : withVersion(project, present)),
    categories: withPresentRates(project, gear.categories ?? []),
    temporaryGear: gear.temporaryGear ? withPresentRates(project, gear.temporaryGear) : project.temporaryGear,
    settings: { ...project.settings, ...gear.settings },
    projectRequirements: gear.projectRequirements
      ? withPresentDailyRates(project, gear.projectRequirements)
      : project.projectRequirements,
  }
}
