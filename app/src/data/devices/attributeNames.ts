/** Attributes whose label or unit does not follow from the name. */
const known: Record<string, readonly [label: string, unit?: string]> = {
  brightnessNits: ['Brightness', 'nits'],
  capacity: ['Capacity', 'Wh'],
  capacityGB: ['Capacity', 'GB'],
  countryOfOrigin: ['Country of Origin'],
  dtapA: ['D-Tap Current', 'A'],
  fizConnectors: ['FIZ Connectors'],
  imageCircleMm: ['Image Circle', 'mm'],
  kNumber: ['K-Number'],
  latencyMs: ['Latency'],
  minFocusMeters: ['Close Focus', 'm'],
  mount_type: ['Battery Mount'],
  pinA: ['Pin Current', 'A'],
  power_input: ['Power Inputs'],
  power_outputs: ['Power Outputs'],
  power_plates: ['Battery Plates'],
  powerDrawWatts: ['Power Draw', 'W'],
  price: ['Price', 'EUR'],
  requiredImageCircleMm: ['Required Image Circle', 'mm'],
  sensorModeMaxFps: ['Max FPS'],
  stockValue: ['Replacement Value'],
  tStop: ['T-Stop'],
  weight_g: ['Weight', 'g'],
  wirelessTx: ['Wireless Transmitter'],
}

const unitEndings: readonly (readonly [RegExp, string])[] = [
  [/(?<=[a-z])Mm$|_mm$/, 'mm'],
  [/(?<=[a-z])Cm$|_cm$/, 'cm'],
  [/(?<=[a-z])(M|Meters)$/, 'm'],
  [/(?<=[a-z])Kg$|_kg$/, 'kg'],
  [/_g$/, 'g'],
  [/(?<=[a-z])Watts$/, 'W'],
  [/(?<=[a-z])Inches$/, 'in'],
]

const endingOf = (key: string) => unitEndings.find(([ending]) => ending.test(key))

/** The unit of an attribute, or the empty text. */
export const getUnit = (key: string): string =>
  Object.hasOwn(known, key) ? (known[key]?.[1] ?? '') : (endingOf(key)?.[1] ?? '')

/** The English label of an attribute: "lengthMm" is "Length". */
export function formatDisplayName(key: string): string {
  const label = Object.hasOwn(known, key) ? known[key]?.[0] : undefined
  if (label) return label
  const ending = endingOf(key)?.[0]
  const words = (ending ? key.replace(ending, '') : key)
    .replace(/_/g, ' ')
    .replace(/([a-z\d])([A-Z])/g, '$1 $2')
  return words.replace(/(^|\s)\S/g, (letter) => letter.toUpperCase()).trim()
}

/** How long and how near something is. Threads, sensors and image circles are in millimetres everywhere. */
const lengths: Readonly<Record<string, 'm' | 'mm'>> = { lengthM: 'm', minFocusMeters: 'm', lengthMm: 'mm' }

/** The unit in which an attribute holds a length that follows the user's units; undefined for all others. */
export const lengthUnitOf = (name = ''): 'm' | 'mm' | undefined =>
  Object.hasOwn(lengths, name) ? lengths[name] : undefined
