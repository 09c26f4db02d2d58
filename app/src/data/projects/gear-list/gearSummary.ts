/*
 * Condenses the attributes of a device into one short line, such as "PL · 60 W". The category
 * decides which attributes are tried first; each value is then formatted with its prefix and unit,
 * and empty results are skipped. Notes, where a device has them, take the place of the attributes.
 */
import { attributeTypeOf, splitAttributeValues } from '@/data/devices'
import { isRecord } from '@/shared/utils/plain'
import { trimmedText } from '@/shared/utils/shape'

/** What a person wants to know of a device first, by category; names as in the catalogue. */
const keyAttributes: Record<string, readonly string[]> = {
  cameras: ['sensorSize', 'lensMount', 'powerDrawWatts'],
  lenses: ['tStop', 'frontDiameterMm', 'minFocusMeters'],
  monitors: ['screenSizeInches', 'brightnessNits', 'powerDrawWatts'],
  directorMonitors: ['screenSizeInches', 'brightnessNits', 'powerDrawWatts'],
  batteries: ['capacity', 'mount_type'],
  batteryHotswaps: ['mount_type'],
  media: ['capacityGB', 'supportedMedia'],
  video: ['frequency', 'latencyMs'],
  wirelessReceivers: ['frequency', 'latencyMs'],
  chargers: ['mount', 'slots'],
}

/**
 * Used for numbers whose attribute brings no unit of its own; text gets only a unit that came with
 * it.
 */
const units: Record<string, string> = {
  powerDrawWatts: 'W',
  frontDiameterMm: 'mm',
  minFocusMeters: 'm',
  screenSizeInches: '″',
  brightnessNits: 'nits',
  capacity: 'Wh',
  capacityGB: 'GB',
  lengthM: 'm',
  weight_g: 'g',
}

const prefixes: Record<string, string> = { tStop: 'T', minFocusMeters: 'min. ' }

const mostParts = 3
/** Their own attributes say nothing that belongs on a gear list. */
const withoutFallback = new Set(['consumables', 'carts', 'filterOptions', 'cages'])

function formatValue(name: string, value: unknown, ownUnit?: string): string {
  const type = attributeTypeOf(value)
  if (type === 'array') {
    // Records in a list are shown by their type, or else their name. Lists get neither prefix nor
    // unit.
    return (value as unknown[])
      .map((entry) => (isRecord(entry) ? (entry.type ?? entry.name) : entry))
      .filter((entry) => typeof entry === 'string' || typeof entry === 'number')
      .join(', ')
  }
  // A bare "true" would say nothing without the name of its attribute.
  if (type === 'boolean' || isRecord(value) || value === null || value === undefined) return ''
  const text = String(value).trim()
  if (!text) return ''
  const unit = type === 'number' ? ownUnit || units[name] : ownUnit
  const gap = unit === '″' ? '' : ' '
  // A unit that the text already ends with isn't repeated. A minimum focus of 0.3 becomes "min.
  // 0.3 m", a screen of 7 becomes "7″".
  return `${prefixes[name] ?? ''}${text}${unit && !text.endsWith(unit) ? gap + unit : ''}`
}

/** One line about a device for the details of a new row; empty where the device has details of its own. */
export function summarizeGearItem(device: unknown): string {
  if (!isRecord(device) || trimmedText(device.details)) return ''
  if (trimmedText(device.notes)) return trimmedText(device.notes)
  const { values, meta } = splitAttributeValues(device.attributes)
  const partsOf = (names: readonly string[]) => {
    const parts: string[] = []
    for (const name of names) {
      const text = Object.hasOwn(values, name)
        ? formatValue(name, values[name], trimmedText(meta[name]?.unit))
        : ''
      if (text) parts.push(text)
      // Counts only parts with text, so an empty attribute doesn't use up one of the three places.
      if (parts.length === mostParts) break
    }
    return parts
  }
  const category = trimmedText(device.category)
  const keys = Object.hasOwn(keyAttributes, category) ? (keyAttributes[category] as readonly string[]) : []
  const parts = partsOf(keys)
  // Reached when no key attribute gave any text, or the category has none listed; then the first
  // attributes that can be shown are used.
  if (!parts.length && !withoutFallback.has(category)) parts.push(...partsOf(Object.keys(values)))
  return parts.join(' · ')
}
