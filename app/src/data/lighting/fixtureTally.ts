/*
 * Counts the lights of a plan twice over: by drawn symbol for the legend, and by device for the
 * gear list. Both walk the lights once, collect rows in a Map under a text key and sort them by
 * falling count, with ties broken by text. A lamp with a modifier is one symbol in the legend but
 * two devices in the gear list. The other functions describe a single light, and the legend shares
 * frontOf with them.
 */
import { compareTexts } from '@/shared/utils/compareTexts'
import { isRecord } from '@/shared/utils/plain'
import type { FixtureCategory, FixtureSize } from './fixtureRules'
import { type ClassifiableLight, type ColorTemperature, classifyLightFixture } from './lightClassification'

export interface LegendRow {
  key: string
  category: FixtureCategory
  size: FixtureSize
  /**
   * That of the first light in the row, as the key leaves it out.
   */
  colorTemperature: ColorTemperature
  gel: string
  grid: boolean
  count: number
}

export interface DeviceUsageRow {
  key: string
  /**
   * Null if the device has no id that is a non-empty string; the name then identifies it.
   */
  deviceId: string | null
  name: string
  kind: 'light' | 'modifier' | 'unlinked'
  count: number
}

interface LightNode {
  properties: Readonly<Record<string, unknown>>
}

/**
 * What isn't a record becomes null, so callers need only a truth test.
 */
const partsOf = ({ properties }: LightNode) => ({
  fixture: isRecord(properties.baseLight) ? properties.baseLight : null,
  modifier: isRecord(properties.modifier) ? properties.modifier : null,
})

/** The gel of a light and whether an egg crate is in front of it. */
export function frontOf(light: LightNode): { gel: string; grid: boolean } {
  const { fixture, modifier } = partsOf(light)
  const { gel, grid } = light.properties
  // An empty gel falls through to the next source, but a grid of false on the modifier stands,
  // even if the lamp has true.
  return {
    gel: String(modifier?.gel || fixture?.gel || gel || ''),
    grid: Boolean(modifier?.grid ?? fixture?.grid ?? grid),
  }
}

/**
 * Tunable has no entry, so lightColorOf gives an empty text for it.
 */
const usualKelvin: Partial<Record<ColorTemperature, string>> = {
  tungsten: '3200 K',
  daylight: '5600 K',
  rgb: 'RGB',
}

/** "5600 K", as it is set, or as such lamps are. Grip alone gives no light. */
export function lightColorOf(light: LightNode): string {
  const { fixture, modifier } = partsOf(light)
  if (modifier && !fixture) return ''
  // Zero, a missing value or text that is no number passes on to the lamp's value.
  const kelvin = Number(light.properties.kelvin) || Number(fixture?.kelvin)
  if (kelvin > 0) return `${kelvin} K`
  return usualKelvin[classifyLightFixture(light.properties as ClassifiableLight).colorTemperature] ?? ''
}

/** "5600 K · 216 · grid": what nobody sees on a black-and-white print. */
export function lightTextOf(light: LightNode): string {
  const { gel, grid } = frontOf(light)
  return [lightColorOf(light), gel, grid && 'grid'].filter(Boolean).join(' · ')
}

/**
 * Gives 0 for equal counts, which lets the next comparison after || decide.
 */
const byCount = (first: { count: number }, second: { count: number }) => second.count - first.count

/** What stands on a plan, by the symbol that a reader of the print sees. */
export function groupLightingLegend(lights: readonly LightNode[]): LegendRow[] {
  const rows = new Map<string, LegendRow>()
  for (const light of lights) {
    const { category, size, colorTemperature } = classifyLightFixture(light.properties as ClassifiableLight)
    const { gel, grid } = frontOf(light)
    const key = [category, size, gel, grid].join('|')
    const row = rows.get(key)
    if (row) row.count += 1
    else rows.set(key, { key, category, size, colorTemperature, gel, grid, count: 1 })
  }
  return [...rows.values()].sort(
    (first, second) => byCount(first, second) || compareTexts(first.key, second.key),
  )
}

/** What stands on a plan, by the devices that have to be ordered for it. */
export function summarizePlanGearUsage(lights: readonly LightNode[]): DeviceUsageRow[] {
  const rows = new Map<string, DeviceUsageRow>()
  let unlinked = 0
  for (const light of lights) {
    const { fixture, modifier } = partsOf(light)
    // Counted apart, because there is no device to make a key from.
    if (!fixture && !modifier) unlinked += 1
    for (const [kind, device] of [
      ['light', fixture],
      ['modifier', modifier],
    ] as const) {
      if (!device) continue
      const name = String(device.name ?? '')
      const deviceId = typeof device.id === 'string' && device.id ? device.id : null
      // The kind keeps a lamp and a modifier with the same id apart. Without ids, "Softbox" and
      // "SOFTBOX" share "modifier:softbox", and the row shows the first spelling.
      const key = `${kind}:${deviceId ?? name.toLowerCase()}`
      const row = rows.get(key)
      if (row) row.count += 1
      else rows.set(key, { key, deviceId, name, kind, count: 1 })
    }
  }
  const sorted = [...rows.values()].sort(
    (first, second) =>
      byCount(first, second) || first.name.localeCompare(second.name) || compareTexts(first.key, second.key),
  )
  // Added after sorting, so it stays last however large its count is.
  return unlinked
    ? [...sorted, { key: 'unlinked', deviceId: null, name: '', kind: 'unlinked', count: unlinked }]
    : sorted
}
