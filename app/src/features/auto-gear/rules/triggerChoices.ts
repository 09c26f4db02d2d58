/*
 * Collects the texts offered for a trigger type. Four tables say where they come from: fixed
 * lists, device names, values inside devices, and values computed from the catalogue; crew names
 * and roles come from the project. `triggerChoices` joins whatever these hold for the type, so a
 * type may have several sources or none. `typesAt` reads the values inside a device.
 */
import { type TriggerTypeKey, VIDEO_DISTRIBUTION } from '@/data/auto-gear'
import { deviceTable, deviceValue, lensSeriesOf } from '@/data/devices'
import {
  ASPECT_RATIOS,
  allCodecs,
  allModes,
  BOWL_TYPES,
  CAMERA_HANDLES,
  FRAME_RATES,
  SCENARIOS,
  TRIPOD_TYPES,
} from '@/data/projects'
import { isRecord } from '@/shared/utils/plain'
import type { DeviceCatalog, Project } from '@/types'

type Catalog = DeviceCatalog | null

/** The tables whose devices a trigger can name. */
const devicesOf: Partial<Record<TriggerTypeKey, readonly string[]>> = {
  camera: ['cameras'],
  monitor: ['monitors', 'directorMonitors', 'videoAssist'],
  mattebox: ['accessories.matteboxes'],
  viewfinder: ['viewfinders'],
  wireless: ['video', 'iosVideo'],
  lensControl: ['fiz.motors', 'fiz.controllers', 'fiz.handUnits', 'fiz.distance'],
  lens: ['lenses'],
  filter: ['filterOptions'],
}

/** The tables and fields whose values a trigger can name. */
const valuesOf: Partial<Record<TriggerTypeKey, readonly (readonly [table: string, path: string])[]>> = {
  batteryMount: [['batteries', 'mount_type']],
  powerInput: [
    ['cameras', 'power.input'],
    ['monitors', 'power.input'],
    ['video', 'power.input'],
  ],
  videoOutput: [['cameras', 'videoOutputs']],
  videoInput: [['monitors', 'videoInputs']],
  fizConnector: [
    ['fiz.motors', 'fizConnectors'],
    ['fiz.controllers', 'fizConnectors'],
  ],
  mediaSlot: [['cameras', 'recordingMedia']],
}

/**
 * Lists that need neither catalogue nor project, and so are complete while the catalogue is still
 * null.
 */
const fixed: Partial<Record<TriggerTypeKey, readonly string[]>> = {
  scenario: SCENARIOS,
  cameraHandle: CAMERA_HANDLES,
  tripodBowl: BOWL_TYPES,
  tripodType: TRIPOD_TYPES,
  aspectRatio: ASPECT_RATIOS,
  baseFrameRate: FRAME_RATES,
  videoDistribution: VIDEO_DISTRIBUTION,
}

/** What has to be worked out of the catalogue. */
const derived: Partial<Record<TriggerTypeKey, (catalog: Catalog) => string[]>> = {
  codec: allCodecs,
  // Several cameras may well share a mode name; the repeats are removed in `triggerChoices`.
  sensorMode: (catalog) => allModes(catalog).map(({ name }) => name),
  recordingResolution: (catalog) => allModes(catalog).map(({ resolution }) => resolution),
  // Offers brands, not device names: a support whose type ends in "head" gives its brand, and one
  // without a brand gives nothing.
  tripodHead: (catalog) =>
    Object.values(deviceTable(catalog, 'accessories.cameraSupport')).flatMap(({ type, brand }) =>
      /head$/.test(String(type)) && brand ? [brand] : [],
    ),
  // A rule for a whole series need not name each of its lenses.
  lens: (catalog) =>
    Object.entries(deviceTable(catalog, 'lenses')).map(([name, { brand }]) => lensSeriesOf(brand, name)),
}

/**
 * Reads a field that may hold one value or a list, of plain entries or of records with a `type`,
 * which may be a list itself. For the path "power.input", a device with { power: { input: { type:
 * ['A', 'B'] } } } gives A and B. A missing field gives a list with undefined in it, which
 * `triggerChoices` filters out.
 */
function typesAt(device: unknown, path: string): string[] {
  // At most two levels are read: "power.input" has an inner part, "mount_type" has none.
  const [field = '', inner] = path.split('.')
  const value = deviceValue(device, field)
  // If an inner part is asked for but the field is no record, the result is undefined and not the
  // outer value.
  const found = inner && isRecord(value) ? value[inner] : inner ? undefined : value
  // The first `flat` makes a list of a single value, the inner one opens a `type` that is a list.
  // The cast promises more than is checked here; the type test at the end of `triggerChoices` is
  // what ensures texts.
  return [found].flat().flatMap((entry) => [isRecord(entry) ? entry.type : entry].flat()) as string[]
}

/** What can be chosen for a trigger; any other text is allowed too. */
export function triggerChoices(type: TriggerTypeKey, catalog: Catalog, project?: Project): string[] {
  // Without a project both lists are empty, and crew triggers offer nothing to choose.
  const crew = [...(project?.crew ?? []), ...(project?.temporaryCrew ?? [])]
  // The order here is the order of the result. For "lens" the computed series come before the
  // single lenses, since that type stands in both `derived` and `devicesOf`.
  const choices = [
    ...(fixed[type] ?? []),
    ...(type === 'crewMember' ? crew.map(({ name }) => name) : []),
    ...(type === 'crewRole' ? crew.map(({ role }) => role) : []),
    ...(derived[type]?.(catalog) ?? []),
    ...(devicesOf[type] ?? []).flatMap((table) => Object.keys(deviceTable(catalog, table))),
    ...(valuesOf[type] ?? []).flatMap(([table, path]) =>
      Object.values(deviceTable(catalog, table)).flatMap((device) => typesAt(device, path)),
    ),
  ]
  // Drops empty texts and whatever is no text, then removes repeats; the Set keeps the first place
  // of each text, so A, B, A becomes A, B.
  return [
    ...new Set(choices.filter((choice): choice is string => typeof choice === 'string' && choice !== '')),
  ]
}
