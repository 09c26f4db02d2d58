/*
 * Checks the data of the built-in catalogue rather than code: that each device is complete, has
 * plausible figures and uses the shared vocabulary, and that gear which suggestions look up by
 * name exists. catalogRows flattens the catalogue into rows with their path, key, category and id.
 * wordsOf picks the words of a row, faultsOf turns whatever is wrong into text, and the tests
 * expect empty lists, so that one run names every fault found. The last test covers registerDevice
 * on a catalogue of its own.
 */
import { expect, it } from 'vitest'
import type { CatalogDevice, DeviceCatalog, OpenRecord } from '@/types'
import { type CatalogRow, catalogRows, DEVICE_CATEGORIES, deviceTable } from '.'
import { registerDevice } from './assembleCatalog'
import sources from './catalog/reference/sources.json'
import vocabulary from './catalog/reference/vocabulary.json'
import deviceDatabase from './deviceDatabase'

/**
 * Typing the names of the lists by the JSON file makes a misspelt one fail to compile. The
 * excluded key can't be searched as a list of words.
 */
type Words = Exclude<keyof typeof vocabulary, 'mountStateMeaning'>

/** Figures outside these are slips of the keyboard. */
const ranges: Record<string, readonly [number, number]> = {
  brightnessNits: [100, 5000],
  capacity: [20, 1000],
  capacityGB: [16, 32_000],
  dtapA: [1, 20],
  frontDiameterMm: [30, 180],
  imageCircleMm: [10, 70],
  lengthM: [0.1, 200],
  lengthMm: [20, 700],
  minFocusMeters: [0.05, 10],
  pinA: [2, 40],
  powerDrawWatts: [0.1, 24_000],
  requiredImageCircleMm: [14, 65],
  screenSizeInches: [3, 65],
  slots: [1, 4],
  stockValue: [5, 150_000],
  tStop: [0.9, 25],
  weight_g: [20, 60_000],
}

/**
 * A connector may come from any of these lists, so it is a fault only if none of them has it.
 */
const connectors = ['powerConnectors', 'videoConnectors', 'fizConnectors'] as const
/**
 * Keys are paths of tables joined by points. The type of a row is compared with a list only in
 * these tables.
 */
const supportedTypes: Record<string, Words> = {
  'accessories.cameraSupport': 'supportTypes',
  filterOptions: 'filterTypes',
  lights: 'lightTypes',
}

/**
 * A field that is missing or no array becomes an empty list, so checks of optional fields find
 * nothing instead of throwing.
 */
const list = (value: unknown): OpenRecord[] => (Array.isArray(value) ? value : [])
const types = (value: unknown) => list(value).map(({ type }) => type)

/** Every word of a device that has to be written as everywhere else, with the lists that may hold it. */
function wordsOf({ row, path }: CatalogRow): [unknown, ...Words[]][] {
  const power = (row.power ?? {}) as OpenRecord
  const input = (power.input ?? {}) as OpenRecord
  // Pairs each value with the same lists: two connectors become two entries, each with all three
  // connector lists behind it.
  const all = (values: unknown, ...words: Words[]) =>
    list(values).map((value): [unknown, ...Words[]] => [value, ...words])
  // The same field "mount" has its own words in the table of camera supports, and those of
  // batteries elsewhere.
  const table = path.join('.')
  return [
    [row.mount_type, 'batteryMounts'],
    [row.mount, table === 'accessories.cameraSupport' ? 'supportMounts' : 'batteryMounts'],
    [row.lensType, 'lensTypes'],
    [row.rodStandard, 'rodStandards'],
    [row.sensorSize, 'sensorSizes'],
    ...(supportedTypes[table] ? [[row.type, supportedTypes[table]] as [unknown, Words]] : []),
    ...all(types(row.mountOptions), 'lensMounts'),
    ...all(types(row.lensMount), 'lensMounts'),
    ...all(
      [...list(row.mountOptions), ...list(row.lensMount), ...list(power.batteryPlateSupport)].map(
        ({ mount }) => mount,
      ),
      'mountStates',
    ),
    ...all(row.connectors, ...connectors),
    ...all(types(row.fizConnectors), 'fizConnectors'),
    ...all([...types(row.videoInputs), ...types(row.videoOutputs)], 'videoPorts'),
    ...all(types(row.timecode), 'timecodeConnectors'),
    ...all([...types(row.recordingMedia), ...list(row.supportedMedia)], 'mediaFormats'),
    ...all(input.type, 'powerConnectors'),
    ...all(types(power.powerDistributionOutputs), 'powerConnectors'),
    ...all(types(power.batteryPlateSupport), 'batteryPlates'),
  ]
}

/**
 * Returns the faults instead of asserting, so that the first test can also run it on a row broken
 * on purpose and count them.
 */
function faultsOf(place: CatalogRow, catalog: DeviceCatalog): string[] {
  const { row, key, category, id } = place
  const faults: string[] = []
  if (row.name !== key || !row.brand) faults.push('needs its name and its brand')
  // An id begins with its category and goes on in small letters, digits and hyphens: "cameras-one"
  // passes, "cameras-One" does not.
  if (!new RegExp(`^${category}-[a-z0-9-]+$`).test(id)) faults.push(`id "${id}"`)
  for (const [field, value] of Object.entries(row)) {
    // A value that is not known has to be left out, not written as null or an empty text. Zero and
    // false pass here.
    if (value === null || value === '') faults.push(`${field} is empty`)
    // Only own keys count, so that a field called like a member of Object.prototype gets no range.
    const range = Object.hasOwn(ranges, field) ? ranges[field] : undefined
    // Both bounds are allowed, and a figure written as a text is a fault even if its number would
    // fit.
    if (range && !(typeof value === 'number' && value >= range[0] && value <= range[1]))
      faults.push(`${field} is ${value}`)
  }
  for (const [word, ...names] of wordsOf(place)) {
    // Undefined stands for a field that the device does not have, which is no fault in itself.
    if (word !== undefined && !names.some((name) => (vocabulary[name] as unknown[]).includes(word)))
      faults.push(`"${word}" is not among ${names.join(', ')}`)
  }
  for (const camera of list(row.compatibleCameras)) {
    if (!Object.hasOwn(deviceTable(catalog, 'cameras'), String(camera))) faults.push(`no camera "${camera}"`)
  }
  if (row.matchingReceiver && !deviceTable(catalog, 'wirelessReceivers')[String(row.matchingReceiver)])
    faults.push(`no receiver "${row.matchingReceiver}"`)
  const modes = list(row.sensorModes)
  const modeNames = modes.map(({ name }) => name)
  // Modes are referred to by name below, so two of one name could not be told apart; the set is
  // then smaller than the list.
  if (new Set(modeNames).size !== modes.length) faults.push('two sensor modes of one name')
  for (const { name, diagonalMm } of modes) {
    // Allows 0.01 mm for rounding: with a required circle of 31.1, a diagonal of 31.105 passes and
    // 31.12 does not. If either figure is missing, the comparison is with NaN and reports nothing.
    if (Number(diagonalMm) > Number(row.requiredImageCircleMm) + 0.01)
      faults.push(`mode ${name} is too large`)
  }
  for (const mode of Object.keys((row.sensorModeMaxFps ?? {}) as OpenRecord)) {
    // A camera without sensor modes has no names here, so any frame rate by mode is a fault.
    if (!modeNames.includes(mode)) faults.push(`frame rate of an unknown mode "${mode}"`)
  }
  if (category === 'lenses' && types(row.mountOptions).length === 0) faults.push('no lens mount')
  // A capacity of 0 counts as missing too.
  if (category === 'batteries' && !(row.mount_type && row.capacity)) faults.push('no mount or capacity')
  return faults.map((fault) => `${place.path.join('.')} "${key}": ${fault}`)
}

/**
 * Counts by walking the raw tables, independently of catalogRows, so that the two can be compared.
 * An object with a text as its id is one device and is not entered; other objects are groups, and
 * arrays and plain values add nothing.
 */
const countDevices = (table: unknown): number =>
  typeof table !== 'object' || table === null || Array.isArray(table)
    ? 0
    : Object.values(table).reduce(
        (sum, value) =>
          sum + (typeof (value as CatalogDevice | null)?.id === 'string' ? 1 : countDevices(value)),
        0,
      )

it('holds sound devices that speak one language', () => {
  const rows = [...catalogRows(deviceDatabase).values()]
  expect(rows.flatMap((row) => faultsOf(row, deviceDatabase))).toEqual([])
  // Two devices of one id, or one that reads as a group, would be missing here.
  expect(rows.length).toBe(DEVICE_CATEGORIES.reduce((sum, key) => sum + countDevices(deviceDatabase[key]), 0))
  // Names are unique across the whole catalogue, not just within a table.
  expect(new Set(rows.map(({ key }) => key)).size).toBe(rows.length)
  expect(DEVICE_CATEGORIES.filter((category) => countDevices(deviceDatabase[category]) === 0)).toEqual([])
  // Each source belongs to the id of a device, so renaming or removing one means changing the
  // sources as well.
  expect(Object.keys(sources).filter((id) => !catalogRows(deviceDatabase).has(id))).toEqual([])

  const [camera] = rows as [CatalogRow]
  // Proves that the check can fail. The weight of 4 is below the least of 20, and the lens mount
  // has to add exactly one fault more. The row is copied, so the shared database stays as it is.
  const broken = {
    ...camera,
    row: { ...camera.row, weight_g: 4, lensMount: [{ type: 'pl', mount: 'native' }] },
  }
  expect(faultsOf(broken, deviceDatabase)).toHaveLength(2)
})

it('has what suggested gear refers to', () => {
  const rowsOf = (path: string) => Object.values(deviceTable(deviceDatabase, path))
  const chargers = rowsOf('accessories.chargers')
  // Every battery mount needs chargers with 1, 2 and 4 slots, so a new mount in the vocabulary
  // calls for three chargers.
  const missing = vocabulary.batteryMounts.flatMap((mount) =>
    [1, 2, 4]
      .filter((slots) => !chargers.some((charger) => charger.mount === mount && charger.slots === slots))
      .map((slots) => `${mount} charger with ${slots} slots`),
  )

  const readable = new Set(rowsOf('accessories.cardReaders').flatMap((reader) => reader.supportedMedia))
  const recorded = [
    ...rowsOf('cameras').flatMap((camera) => types(camera.recordingMedia)),
    ...rowsOf('media').flatMap((media) => list(media.supportedMedia) as unknown[]),
  ]
  // The set names a format once, however many cameras record it. Formats listed in
  // mediaWithoutReader need no reader.
  missing.push(
    ...new Set(
      recorded
        .filter((format) => !readable.has(format) && !vocabulary.mediaWithoutReader.includes(String(format)))
        .map((format) => `reader of ${format}`),
    ),
  )

  // A receiver's power cable is suggested by the name of its connector.
  const cables = deviceTable(deviceDatabase, 'accessories.cables.power')
  for (const { power } of rowsOf('wirelessReceivers')) {
    const { input } = (power ?? {}) as { input?: { type?: string[] } }
    for (const type of input?.type ?? []) {
      // An input of "LEMO 2-pin" needs a cable called exactly "D-Tap to LEMO 2-pin". Mains inputs
      // are passed over, and receivers without a power input ask for nothing.
      if (type !== 'AC mains' && !cables[`D-Tap to ${type}`]) missing.push(`D-Tap to ${type}`)
    }
  }

  // These are looked up by their exact keys, so renaming one of them in the catalogue fails here.
  const named: Record<string, string[]> = {
    monitors: ['SmallHD Ultra 7', 'TV Logic F7HS'],
    directorMonitors: ['SmallHD Cine 18'],
    iosVideo: ['Teradek - Serv 4K v2'],
    batteries: ['Bebob V98micro (V-Mount)', 'Bebob V290RM-Cine (V-Mount)'],
    batteryHotswaps: ['FX-Lion NANO Dual V-Mount Hot-Swap Plate'],
    'accessories.cables.video': ['Ultraslim BNC Cable 0.5 m', 'Ultraslim HDMI 0.5 m', 'BNC Cable 0.3 m'],
    'accessories.cables.power': ['D-Tap to LEMO 2-pin'],
    'accessories.rigging': ['Sun Hood', 'Arri VEB-3 Viewfinder Extension Bracket'],
    'accessories.cages': ['7" handheld Cage with handles'],
    'accessories.cameraSupport': [
      ...['Cinema', 'Cinema Flex', 'Gimbalrig', 'Gimbal Flex', 'Minimax', 'Minimax Flex'].map(
        (model) => `Easyrig ${model} Vest`,
      ),
      'Steadicam Fawcett Exovest (Large)',
      'Steadicam Fawcett Exovest (Small)',
      'Steadicam Zephyr Vest',
      'Steadicam Solo / Aero Vest',
      'FlowCine xSPINE Vest',
      'Arri Artemis Vest',
      'Tilta Armor Man 2.0 Vest',
      'Tilta Armor Man 3.0 Vest',
      'Ready Rig Vest',
      'GPI PRO Titan Vest',
      'Walter Klassen Vest',
    ],
  }
  for (const [path, names] of Object.entries(named))
    missing.push(...names.filter((name) => !deviceTable(deviceDatabase, path)[name]))
  expect(missing).toEqual([])
})

it('refuses unsafe places, and merges objects only', () => {
  const catalog: DeviceCatalog = {}
  expect(() => registerDevice(catalog, '__proto__.cameras', {})).toThrow("Unsafe key in path: '__proto__'")
  // The path is refused before anything is written.
  expect(catalog).toEqual({})
  expect(() => registerDevice(catalog, 'cameras.__proto__', {})).toThrow("Unsafe key in path: '__proto__'")
  registerDevice(catalog, 'cameras.One', { a: 1, b: 1 })
  // The second call keeps a and overwrites b, while the array in the next one replaces the device
  // altogether.
  expect(registerDevice(catalog, 'cameras.One', { b: 2 })).toEqual({ a: 1, b: 2 })
  expect(registerDevice(catalog, 'cameras.One', [3])).toEqual([3])
  expect(Object.keys(deviceDatabase)).not.toContain('__normalized')
})
