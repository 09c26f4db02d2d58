/*
 * Compares the lenses, batteries and monitors of a gear list with its cameras and reports what
 * does not go together. Rows are first matched with catalogue devices and sorted into four groups;
 * five independent checks then read these groups and return issues. The report marks dismissed
 * issues and counts the others by severity and by row. Missing data ends a comparison without an
 * issue, so an empty report can also mean that too little is known. The checks keep no state
 * between calls.
 */
import { ownValue } from '@/shared/utils/plain'
import type { CameraPackage, CatalogDevice, Category, DeviceCatalog, GearItem } from '@/types'
import { catalogRows, findDevice } from './catalogLookup'
import { deviceNumber, deviceValue } from './deviceValue'
import {
  checkSignalCompatibility,
  isAdaptable,
  normalizeBatteryMount,
  normalizeLensMount,
} from './mountConstants'
import { portTypes, powerInputs, typesIn, videoInputs, videoOutputs } from './portTypes'
import { misfitPlate } from './power/batteryOptions'

export interface CheckedDevice {
  /** The id of the gear-list row. */
  id: string
  /**
   * The name on the row, which can differ from the catalogue's when the device was found by its
   * library id.
   */
  name: string
  category: string
  categoryId: string
  /** The labels of the cameras that the row is for. */
  labels: string[]
  attrs: CatalogDevice
}

export interface CompatibilityIssue {
  /** Equal on every check, so that a dismissed issue stays dismissed. */
  id: string
  type: 'lens-mount' | 'image-circle' | 'battery-mount' | 'video-signal' | 'power-connector'
  severity: 'error' | 'warning'
  sourceItem: CheckedDevice
  /** The camera it was compared with. */
  targetItem: CheckedDevice
  /** Texts stand in the dictionaries and take the two values as placeholders. */
  messageKey: string
  /**
   * `sourceValue` describes the gear and `targetValue` the cameras. `suggestion` is itself a
   * message key, not a finished text.
   */
  details: { sourceValue: string; targetValue: string; suggestion?: string }
  dismissed: boolean
}

/**
 * `issues` keeps the dismissed ones too, while both counts and `byItemId` leave them out; the
 * counts can therefore add up to less than the length of `issues`.
 */
export interface CompatibilityReport {
  issues: CompatibilityIssue[]
  errorCount: number
  warningCount: number
  checkedAt: number
  byItemId: Map<string, CompatibilityIssue[]>
}

/**
 * Keys are the catalogue's table names, values the lower-case category names of a gear list.
 * Either spelling is accepted, but only as a whole: "Monitoring Batteries" matches none of them.
 */
const tables = { cameras: 'camera', lenses: 'lenses', batteries: 'camera batteries', monitors: 'monitoring' }
type Table = keyof typeof tables

type Devices = Record<Table, CheckedDevice[]>

interface Surroundings {
  catalog: DeviceCatalog
  packages: ReadonlyMap<string, CameraPackage>
}

const tableNames = Object.keys(tables) as Table[]

/** Wherever these stand, they are for each other; a battery or a monitor elsewhere may be for something else. */
const foundAnywhere: readonly Table[] = ['cameras', 'lenses']

/**
 * Tries the name in each table in the order of `places`, so the first table that knows it wins.
 * Only then does the library id count, and only if its device belongs to one of these tables; a
 * battery listed under cameras stays unfound.
 */
function findListed(item: GearItem, places: readonly Table[], catalog: DeviceCatalog) {
  for (const table of places) {
    const attrs = findDevice(catalog, table, item.name || (item.label as string | undefined))
    if (attrs) return { table, attrs }
  }
  // Own gear is called as its owner likes.
  const known = item.deviceLibraryItemId ? catalogRows(catalog).get(item.deviceLibraryItemId) : undefined
  const table = places.find((place) => place === known?.category)
  return known && table && { table, attrs: known.row }
}

function collectDevices(categories: readonly Category[], catalog: DeviceCatalog): Devices {
  const devices: Devices = { cameras: [], lenses: [], batteries: [], monitors: [] }
  for (const category of categories) {
    const name = category?.name?.trim().toLowerCase()
    const own = tableNames.filter((key) => name === tables[key] || name === key)
    // The category's own table goes first, so that a name known to several tables is read as what
    // the category says. The set drops the repetition when that table is cameras or lenses.
    const places = [...new Set([...own, ...foundAnywhere])]
    for (const item of category?.items ?? []) {
      const found = item.status === 'canceled' ? undefined : findListed(item, places, catalog)
      if (found) {
        // The list of labels wins over the single label even when it is empty; the single one
        // counts only where the list is missing. Empty labels are dropped.
        devices[found.table].push({
          id: item.id,
          name: item.name,
          category: category.name,
          categoryId: category.id,
          labels: (item.cameraAssignments ?? [item.cameraAssignment]).flatMap((label) => label || []),
          attrs: found.attrs,
        })
      }
    }
  }
  return devices
}

const powerTypes = (camera: CheckedDevice, part: string) =>
  typesIn(ownValue(deviceValue(camera.attrs, 'power'), part))

/** Equal cameras have equal ports: each is named once. */
const join = (texts: readonly string[], separator = ', ') => [...new Set(texts)].join(separator)

type Finding = Pick<CompatibilityIssue, 'severity' | 'messageKey' | 'details'>

/**
 * The id is built from the kind of check and the two row ids, for example "lens-mount:Old:Big". A
 * dismissal thus belongs to this pair of rows and this check; changing the format would bring
 * dismissed issues back.
 */
const issue = (
  type: CompatibilityIssue['type'],
  sourceItem: CheckedDevice,
  targetItem: CheckedDevice,
  finding: Finding,
): CompatibilityIssue => ({
  id: `${type}:${sourceItem.id}:${targetItem.id}`,
  type,
  sourceItem,
  targetItem,
  ...finding,
  dismissed: false,
})

interface LensMount {
  type: string
  native: boolean
}

/**
 * Accepts one mount or a list of them. Entries are read one at a time, so that each type keeps its
 * own entry's `native` mark.
 */
const cameraMounts = ({ attrs }: CheckedDevice): LensMount[] =>
  [deviceValue(attrs, 'lensMount') ?? []]
    .flat()
    .flatMap((entry) =>
      typesIn([entry]).map((type) => ({ type, native: ownValue(entry, 'mount') === 'native' })),
    )

const lensMounts = ({ attrs }: CheckedDevice): string[] => [
  ...new Set(['mount', 'lensMount', 'mountOptions'].flatMap((field) => portTypes(attrs, field))),
]

/** A lens is measured against all cameras: the list does not say which of them it stands on. */
function checkLensMounts({ cameras, lenses }: Devices): CompatibilityIssue[] {
  // A camera whose mounts nobody entered cannot speak against a lens.
  const mounts = cameras.map(cameraMounts)
  const [first] = cameras
  // One camera without mounts is enough to stop the check, since the lens may be meant for that
  // one.
  if (!first || mounts.some((list) => !list.length)) return []
  const all = mounts.flat()
  return lenses.flatMap((lens) => {
    const own = lensMounts(lens)
    const fits = own.some((mount) =>
      all.some(({ type }) => normalizeLensMount(type) === normalizeLensMount(mount)),
    )
    if (!own.length || fits) return []
    // Optional mounts count for a direct fit but not for an adapter. A PL lens against a native
    // LPL and an optional B4 has no equal mount, yet PL adapts to LPL, so it gets a warning
    // instead of an error.
    const canAdapt = own.some((mount) => all.some(({ type, native }) => native && isAdaptable(mount, type)))
    const details = { sourceValue: join(own), targetValue: join(all.map(({ type }) => type)) }
    // The issue points at the first camera as a fixed target, although the lens was compared with
    // them all and the text names all their mounts.
    return issue(
      'lens-mount',
      lens,
      first,
      canAdapt
        ? {
            severity: 'warning',
            messageKey: 'compatibility.lensMount.adaptableWarning',
            details: { ...details, suggestion: 'compatibility.lensMount.adapterSuggestion' },
          }
        : { severity: 'error', messageKey: 'compatibility.lensMount.incompatible', details },
    )
  })
}

function checkImageCircles({ cameras, lenses }: Devices): CompatibilityIssue[] {
  // An unknown need becomes 0, which the next test treats as unmeasured.
  const needs = cameras.map((camera) => deviceNumber(camera.attrs, 'requiredImageCircleMm') ?? 0)
  // A camera that nobody measured may be the one that the lens is for.
  if (needs.some((need) => need <= 0)) return []
  // The largest need only serves the message. With needs of 28 and 40 mm, a circle of 31 covers
  // the smaller and passes, while one of 25 covers neither and is reported against the camera that
  // needs 40.
  const largest = Math.max(...needs)
  const target = cameras[needs.indexOf(largest)]
  return lenses.flatMap((lens) => {
    const circle = deviceNumber(lens.attrs, 'imageCircleMm') ?? 0
    if (!target || circle <= 0 || needs.some((need) => circle >= need)) return []
    return issue('image-circle', lens, target, {
      severity: 'warning',
      messageKey: 'compatibility.imageCircle.tooSmall',
      details: { sourceValue: `${circle}mm`, targetValue: `${largest}mm` },
    })
  })
}

/** The first of its own cameras that does not take the battery; null where it fits them all, undefined where nobody knows. */
function misfitCamera({ name, labels, attrs }: CheckedDevice, { packages, catalog }: Surroundings) {
  const battery = attrs.name ?? name
  // Labels without a camera package are skipped; if none is left, the answer is undefined and the
  // caller falls back to comparing with all cameras.
  const own = labels.flatMap((label) => {
    const cameraPackage = packages.get(label)
    return cameraPackage ? { label, plate: misfitPlate({ ...cameraPackage, battery }, catalog) } : []
  })
  return own.length ? (own.find(({ plate }) => plate !== undefined) ?? null) : undefined
}

function checkBatteryMounts({ cameras, batteries }: Devices, around: Surroundings): CompatibilityIssue[] {
  const plates = cameras.map((camera) => powerTypes(camera, 'batteryPlateSupport'))
  // Cameras without plates add nothing here, so unlike the lens checks this one goes on as long as
  // one camera has a known plate.
  const mounts = new Set(plates.flat().map(normalizeBatteryMount))
  const [first] = cameras
  if (!first || !mounts.size) return []
  return batteries.flatMap((battery) => {
    const mount = deviceValue(battery.attrs, 'mount_type')
    const normalized = normalizeBatteryMount(mount)
    if (!normalized) return []
    const misfit = misfitCamera(battery, around)
    if (misfit) {
      // Points at the camera row that carries the label, or at the first camera when no row does.
      return issue(
        'battery-mount',
        battery,
        cameras.find(({ labels }) => labels.includes(misfit.label)) ?? first,
        {
          severity: 'error',
          messageKey: 'compatibility.batteryMount.ownCamera',
          details: { sourceValue: String(mount), targetValue: misfit.plate ?? '' },
        },
      )
    }
    // Null means that its own cameras take the battery, which settles the matter whatever the
    // other plates are. The comparison with all mounts decides only when the own cameras are
    // unknown.
    if (misfit === null || mounts.has(normalized)) return []
    // Plates of one camera are joined with commas and cameras with " | ", so "V-Mount, Gold Mount
    // | V-Mount" stands for two cameras with different plates.
    return issue('battery-mount', battery, first, {
      severity: 'error',
      messageKey: 'compatibility.batteryMount.incompatible',
      details: {
        sourceValue: String(mount),
        targetValue: join(
          plates.filter(({ length }) => length).map((types) => join(types)),
          ' | ',
        ),
      },
    })
  })
}

function checkVideoSignals({ cameras, monitors }: Devices): CompatibilityIssue[] {
  const outputs = cameras.flatMap(({ attrs }) => videoOutputs(attrs))
  const [first] = cameras
  if (!first || !outputs.length) return []
  return monitors.flatMap((monitor) => {
    const inputs = videoInputs(monitor.attrs)
    // Each output is paired with each input, and one compatible pair clears the monitor. Otherwise
    // one degraded pair is enough for a warning: 12G-SDI into 3G-SDI warns, while 12G-SDI into
    // HDMI is an error.
    const verdicts = outputs.flatMap((output) =>
      inputs.map((input) => checkSignalCompatibility(output, input)),
    )
    if (!inputs.length || verdicts.some(({ compatible }) => compatible)) return []
    const isDegraded = verdicts.some(({ degraded }) => degraded)
    return issue('video-signal', monitor, first, {
      severity: isDegraded ? 'warning' : 'error',
      messageKey: `compatibility.videoSignal.${isDegraded ? 'degraded' : 'incompatible'}`,
      details: { sourceValue: join(inputs), targetValue: join(outputs) },
    })
  })
}

/** Larger monitors bring a supply of their own. */
const largestOnboardInches = 7

function checkPowerConnectors({ cameras, monitors }: Devices): CompatibilityIssue[] {
  const outputs = cameras.flatMap((camera) => powerTypes(camera, 'powerDistributionOutputs'))
  const [first] = cameras
  if (!first || !outputs.length) return []
  const normalize = (type: string) => type.trim().toLowerCase()
  return monitors.flatMap((monitor) => {
    const inputs = powerInputs(monitor.attrs)
    // A monitor of exactly 7 inches is still checked, and so is one of unknown size, which counts
    // as 0.
    const isLarge = (deviceNumber(monitor.attrs, 'screenSizeInches') ?? 0) > largestOnboardInches
    // Names match when one contains the other, in either direction, so the input "D-Tap (2-pin)"
    // fits the output "D-Tap".
    const fits = outputs
      .map(normalize)
      .some((output) =>
        inputs.map(normalize).some((input) => input.includes(output) || output.includes(input)),
      )
    if (isLarge || !inputs.length || fits) return []
    return issue('power-connector', monitor, first, {
      severity: 'warning',
      messageKey: 'compatibility.powerConnector.noMatch',
      details: { sourceValue: join(inputs), targetValue: join(outputs) },
    })
  })
}

/**
 * The order here is the order of the issues in the report.
 */
const checks = [
  checkLensMounts,
  checkImageCircles,
  checkBatteryMounts,
  checkVideoSignals,
  checkPowerConnectors,
]

/** Finds gear that fits no camera of the list, and batteries that do not fit their own. Advice only: what the catalogue does not know is never flagged. */
export function checkGearCompatibility(
  categories: readonly Category[] | null | undefined,
  catalog: DeviceCatalog | null | undefined,
  dismissedIds: readonly string[] = [],
  /** The cameras by the labels that rows carry: a battery has to fit its own. */
  packages: ReadonlyMap<string, CameraPackage> = new Map(),
): CompatibilityReport {
  const report: CompatibilityReport = {
    issues: [],
    errorCount: 0,
    warningCount: 0,
    checkedAt: Date.now(),
    byItemId: new Map(),
  }
  // Without lists, a catalogue or a recognised camera the empty report goes back, still with its
  // time of checking.
  if (!categories || !catalog) return report
  const devices = collectDevices(categories, catalog)
  if (!devices.cameras.length) return report
  const dismissed = new Set(dismissedIds)
  report.issues = checks
    .flatMap((check) => check(devices, { catalog, packages }))
    .map((found) => (dismissed.has(found.id) ? { ...found, dismissed: true } : found))
  for (const found of report.issues) {
    // Skipping here, after the issues were stored, keeps a dismissed one in the list but out of
    // the counts and the map.
    if (found.dismissed) continue
    if (found.severity === 'error') report.errorCount++
    else report.warningCount++
    const { id } = found.sourceItem
    report.byItemId.set(id, [...(report.byItemId.get(id) ?? []), found])
  }
  return report
}
