/*
 * Turns the attributes and the power record of a device into what is shown of it: the columns of
 * its category, its connections and a few key facts. Callers pass the device with its catalogue
 * row, if there is one; factOf reads plain attributes from the device, but the power socket from
 * the row first. connectionsOf gets its ports through factOf, and portsOf brings words and records
 * into one shape. keyFactsOf starts from the same columns and leaves out the attributes shown as
 * connections.
 */
import { deviceValue, gearCategoryOf, getPowerInputPort } from '@/data/devices'
import { isRecord, ownValue } from '@/shared/utils/plain'
import type { CatalogDevice, DeviceAttribute, LibraryItem } from '@/types'

/** Two figures and two words: what decides between devices of a category. "power" is the socket. */
export type Columns = readonly [figure: string, figure: string, word: string, word: string]

const monitor: Columns = ['powerDrawWatts', 'screenSizeInches', 'videoInputs', 'power']
const cable: Columns = ['lengthM', 'weight_g', 'connectors', 'type']
const light: Columns = ['powerDrawWatts', 'weight_g', 'type', 'colorTemperature']
const others: Columns = ['powerDrawWatts', 'weight_g', 'type', 'mount']

/**
 * The order within an entry matters: useLibraryPage pairs the names with its columns by index.
 */
const columnsBySlug: Readonly<Record<string, Columns>> = {
  cameras: ['powerDrawWatts', 'weight_g', 'sensorSize', 'lensMount'],
  media: ['capacityGB', 'weight_g', 'supportedMedia', 'type'],
  filters: ['frontDiameterMm', 'weight_g', 'type', 'grades'],
  lenses: ['tStop', 'frontDiameterMm', 'mountOptions', 'lensType'],
  fiz: ['powerDrawWatts', 'weight_g', 'fizConnectors', 'powerSource'],
  monitors: monitor,
  viewfinders: monitor,
  video_assist: monitor,
  wireless_video: ['powerDrawWatts', 'weight_g', 'frequency', 'power'],
  batteries: ['capacity', 'dtapA', 'mount_type', 'type'],
  battery_plates: ['pinA', 'weight_g', 'mount_type', 'type'],
  chargers: ['slots', 'weight_g', 'mount', 'type'],
  fiz_cables: cable,
  video_cables: cable,
  power_cables: cable,
  light_cob: light,
  light_panel: light,
  light_tube: light,
}

/**
 * Looks at own keys alone, so a slug such as "constructor" gets the default columns and not
 * something inherited.
 */
export const columnsOf = (slug: string): Columns =>
  Object.hasOwn(columnsBySlug, slug) ? (columnsBySlug[slug] as Columns) : others

/** One attribute of a device; the power socket stands in the catalogue's row alone. */
export function factOf(
  device: LibraryItem,
  row: CatalogDevice | undefined,
  name: string,
): Partial<DeviceAttribute> | undefined {
  if (name !== 'power') {
    // Of several entries with one name the last counts. An emptied one holds '' and reads as no
    // fact.
    const attribute = device.attributes?.findLast((entry) => entry.name === name)
    return attribute && attribute.value !== '' ? attribute : undefined
  }
  const value = getPowerInputPort(row ?? device)
  return value ? { name, value } : undefined
}

export interface Connection {
  direction: 'in' | 'out' | 'power' | 'powerOut' | 'control' | 'timecode' | 'plate'
  type: string
  detail: string
}

const text = (value: unknown): string =>
  Array.isArray(value) ? value.map(text).filter(Boolean).join(', ') : String(value ?? '')

/**
 * A lone record or word becomes a list of one; numbers, null and undefined give no entries.
 */
const listOf = (value: unknown): unknown[] => {
  if (Array.isArray(value)) return value
  if (isRecord(value) || typeof value === 'string') return [value]
  return []
}

/** Every socket and plate of a device. */
export function connectionsOf(device: LibraryItem, row: CatalogDevice | undefined): Connection[] {
  const ports = (name: string, direction: Connection['direction']) =>
    portsOf(factOf(device, row, name)?.value, direction)
  const power = deviceValue(row ?? device, 'power')
  return [
    ...ports('videoInputs', 'in'),
    ...ports('videoOutputs', 'out'),
    ...portsOf(ownValue(power, 'input'), 'power'),
    ...portsOf(ownValue(power, 'batteryPlateSupport'), 'plate'),
    ...portsOf(ownValue(power, 'powerDistributionOutputs'), 'powerOut'),
    ...ports('fizConnectors', 'control'),
    ...ports('timecode', 'timecode'),
  ]
}

/** People type "12", where the catalogue has "12V". */
function withUnit(value: unknown, unit: string): string {
  // "11-17" becomes "11–17 V", while "12V" holds a letter and stays as it is. An empty text
  // doesn't match either, so no bare unit appears.
  const figure = text(value).replace('-', '–')
  return /^[\d.,\s–]+$/.test(figure) ? `${figure} ${unit}` : figure
}

const portsOf = (value: unknown, direction: Connection['direction']): Connection[] =>
  listOf(value).flatMap((port) => {
    if (!isRecord(port))
      return typeof port === 'string' && port ? [{ direction, type: port, detail: '' }] : []
    const { voltageRange, voltage, current, wattage, mount, notes } = port
    const watts = typeof wattage === 'number' ? `${wattage}W` : wattage
    const detail = [
      withUnit(voltageRange, 'V'),
      withUnit(voltage, 'V'),
      withUnit(current, 'A'),
      watts,
      mount === 'native' ? '' : mount,
      notes,
    ]
      .map(text)
      .filter(Boolean)
      .join(', ')
    // Records name their type in one of two fields. A port with neither a type nor a detail is
    // left out.
    const type = text(port.type ?? port.portType)
    return type || detail ? [{ direction, type, detail }] : []
  })

/** Shown as connections, not once more in the list of attributes. */
export const connectionAttributes: ReadonlySet<string> = new Set([
  'videoInputs',
  'videoOutputs',
  'fizConnectors',
  'timecode',
])

/**
 * Zero and false count as known; only '', null, undefined and an empty list don't.
 */
export const isKnown = (value: unknown): boolean =>
  value !== '' && value !== null && value !== undefined && !(Array.isArray(value) && value.length === 0)

const mostKeyFacts = 4

/** The few attributes that head a device: its draw and weight, then what its category is about. */
export function keyFactsOf(device: LibraryItem): DeviceAttribute[] {
  // The set drops repeated names but keeps their order: a light has four names here, as its
  // columns begin with the same two.
  const names = new Set(['powerDrawWatts', 'weight_g', ...columnsOf(gearCategoryOf(device))])
  const attributes = device.attributes ?? []
  const wanted = [...names].flatMap((name) => attributes.findLast((entry) => entry.name === name) ?? [])
  // Any other figure fills up what is left.
  const figures = attributes.filter(({ name, value }) => !names.has(name) && typeof value === 'number')
  // Filters before it cuts, so unknown values and ports take no place. A monitor loses videoInputs
  // this way, which leaves room for another figure.
  return [...wanted, ...figures]
    .filter(({ name, value }) => isKnown(value) && !connectionAttributes.has(name))
    .slice(0, mostKeyFacts)
}
