/*
 * Works out symbol, size and colour of a light from loosely typed data. classifyLightFixture lets
 * findSymbol choose category and size, replaces the size by a stored one if the symbol has it, and
 * reads the colour separately. findSymbol goes from explicit choices to guesses: a stored icon,
 * then an icon attribute, then the words in type and name. Small readers first turn unusable
 * values into empty texts or 0, which the rules treat as unknown.
 */
import { isRecord } from '@/shared/utils/plain'
import {
  classifyFixtureSize,
  classifyFixtureType,
  classifyModifierType,
  type FixtureCategory,
  type FixtureSize,
  sizesOf,
} from './fixtureRules'

export type ColorTemperature = 'tungsten' | 'daylight' | 'tunable' | 'rgb'

/**
 * The base fields are set only if the symbol came from the modifier's type or name and the lamp
 * behind has a type or name itself.
 */
export interface FixtureClassification {
  category: FixtureCategory
  size: FixtureSize
  colorTemperature: ColorTemperature
  /** The fixture behind its modifier. */
  baseCategory?: FixtureCategory
  baseSize?: FixtureSize
}

/** A lamp or modifier as the catalogue has it, or as a plan keeps it. */
export interface LightDevice {
  name?: unknown
  type?: unknown
  deviceType?: unknown
  floorplanIcon?: unknown
  iconSize?: unknown
  powerDrawWatts?: unknown
  attributes?: unknown
  length?: unknown
  size?: unknown
  dimensions?: unknown
  kelvin?: unknown
  colorTemperature?: unknown
  mode?: unknown
}

/**
 * Either a device itself, with its own type and name, or a holder of a lamp and a modifier.
 */
export interface ClassifiableLight extends LightDevice {
  baseLight?: LightDevice | null
  modifier?: LightDevice | null
}

/**
 * "24×36" becomes "24x36", the spelling that the size rules look for.
 */
const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).toLowerCase().replace(/×/g, 'x') : ''
const firstText = (...values: unknown[]): string => values.map(textOf).find(Boolean) ?? ''

interface Attribute {
  name: string
  value: unknown
}

/**
 * Takes a list or a record of entries. Those with an empty value are dropped, so a later find
 * can't stop at one.
 */
const attributesOf = (device: LightDevice | null | undefined): Attribute[] => {
  const stored = device?.attributes
  const list = Array.isArray(stored) ? stored : isRecord(stored) ? Object.values(stored) : []
  return list.flatMap((entry) =>
    isRecord(entry) && typeof entry.name === 'string' && entry.value
      ? [{ name: entry.name, value: entry.value }]
      : [],
  )
}

/**
 * A 0 on the light itself stands and keeps the lamp's watts from being read.
 */
const wattsOf = (light: ClassifiableLight): number =>
  Number(light.powerDrawWatts ?? light.baseLight?.powerDrawWatts ?? 0) || 0

/** Which symbol stands for a light on a plan, how large it is and which colour its light has. */
export function classifyLightFixture(light: ClassifiableLight | null | undefined): FixtureClassification {
  if (!light) return { category: 'default', size: 'medium', colorTemperature: 'tunable' }
  const found = findSymbol(light, light.baseLight, light.modifier)
  // The cast checks nothing; the sizesOf test below does. "huge" is kept for a flag but dropped
  // for a par.
  const chosen = firstText(light.iconSize, light.modifier?.iconSize, light.baseLight?.iconSize) as FixtureSize
  return {
    ...found,
    size: sizesOf(found.category).includes(chosen) ? chosen : found.size,
    colorTemperature: classifyColorTemperature(light),
  }
}

/**
 * Hides the built-in Symbol type within this module.
 */
type Symbol = Omit<FixtureClassification, 'colorTemperature'>

function findSymbol(
  light: ClassifiableLight,
  fixture: LightDevice | null | undefined,
  modifier: LightDevice | null | undefined,
): Symbol {
  const watts = wattsOf(light)
  const name = firstText(fixture?.name, light.name)
  // The lamp's icon counts only without a modifier, which would otherwise be the thing to draw.
  const icon = (light.floorplanIcon || (!modifier && fixture?.floorplanIcon)) as FixtureCategory
  // Dimensions are left out here, so a chosen flag of "4x4" is medium, not large.
  if (icon) return { category: icon, size: classifyFixtureSize(icon, '', name, watts) }
  const modifierName = textOf(modifier?.name)
  if (modifier?.floorplanIcon) {
    const category = modifier.floorplanIcon as FixtureCategory
    return { category, size: classifyFixtureSize(category, '', modifierName, watts) }
  }
  // The light's own attributes are a fallback for a lamp without any. The modifier's come last, so
  // find prefers the others.
  const own = attributesOf(fixture)
  const attributes = [...(own.length ? own : attributesOf(light)), ...attributesOf(modifier)]
  const dimensions = firstText(
    light.length,
    light.size,
    light.dimensions,
    attributes.find((attribute) => attribute.name === 'length' || attribute.name === 'size')?.value,
  )
  const catalogued = attributes.find((attribute) => attribute.name === 'Floorplan Icon')?.value
  if (catalogued) {
    const category = catalogued as FixtureCategory
    return { category, size: classifyFixtureSize(category, dimensions, `${name} ${modifierName}`, watts) }
  }
  const modifierType = firstText(modifier?.type, modifier?.deviceType)
  // An empty modifier gives no words to go by, so the lamp is classified instead.
  if (modifier && (modifierType || modifierName)) {
    const category = classifyModifierType(modifierType, modifierName)
    const size = classifyFixtureSize(
      category,
      firstText(modifier.dimensions, modifier.size),
      modifierName,
      watts,
    )
    // Spreading undefined adds no fields, so a modifier without a lamp has no base.
    return { category, size, ...findFixtureBehind(fixture, watts) }
  }
  const type = firstText(fixture?.type, fixture?.deviceType, light.deviceType, light.type)
  const category = classifyFixtureType(type, name)
  return { category, size: classifyFixtureSize(category, dimensions, name, watts) }
}

function findFixtureBehind(fixture: LightDevice | null | undefined, watts: number) {
  if (!fixture?.type && !fixture?.name) return undefined
  const name = textOf(fixture.name)
  const baseCategory =
    (fixture.floorplanIcon as FixtureCategory) || classifyFixtureType(textOf(fixture.type), name)
  const dimensions = firstText(fixture.length, fixture.size, fixture.dimensions)
  return { baseCategory, baseSize: classifyFixtureSize(baseCategory, dimensions, name, watts) }
}

/**
 * 3500 is still tungsten and 5000 already daylight; 4300 is tunable. Null, for text or 0, sends
 * the caller to its next source.
 */
function readKelvin(value: unknown): ColorTemperature | null {
  const kelvin = Number(value)
  if (!Number.isFinite(kelvin) || kelvin <= 0) return null
  if (kelvin <= 3500) return 'tungsten'
  if (kelvin >= 5000) return 'daylight'
  return 'tunable'
}

export function classifyColorTemperature(light: ClassifiableLight | null | undefined): ColorTemperature {
  if (!light) return 'tunable'
  const fixture = light.baseLight
  // Numbers beat words: a lamp with 3200 is tungsten even if its mode says RGB.
  const measured =
    readKelvin(fixture?.kelvin ?? light.kelvin) ??
    readKelvin(fixture?.colorTemperature ?? light.colorTemperature)
  if (measured) return measured
  const words = [fixture?.type, fixture?.mode, fixture?.colorTemperature, light.type, light.mode]
    .map(textOf)
    .join(' ')
  // Matches "rgbww" but not an "rgb" that follows a letter. It is tested first, so "rgb daylight"
  // is rgb.
  if (/(^|[^a-z])rgb/.test(words)) return 'rgb'
  if (words.includes('tungsten')) return 'tungsten'
  if (words.includes('daylight')) return 'daylight'
  return 'tunable'
}
