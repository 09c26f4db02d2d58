import { isRecord, ownValue } from '@/shared/utils/plain'
import type { OpenRecord } from '@/types'

export interface DeviceCondition extends OpenRecord {
  /** Dotted path of a device's value. */
  property: string
  value: unknown
  /** "eq" where it is missing. */
  operator?: string
}

export interface LogicSource extends OpenRecord {
  /** A list of devices in the context, such as "cameras". */
  collection: string
  multiplier?: number
  filter?: DeviceCondition
}

export interface FixedTarget extends OpenRecord {
  kind: 'fixed'
  name?: string
  fallbackName?: string
  category?: string
}

export interface CatalogTarget extends OpenRecord {
  kind: 'catalogMatch'
  category?: string
  /** Dotted paths and the values that they must have. */
  properties?: OpenRecord
  matchStrategy?: string
  fallbackName?: string
}

export type LogicTarget = FixedTarget | CatalogTarget

/** "Two batteries for each small monitor": devices counted, multiplied, divided, and the gear that makes. */
export interface LogicBlock extends OpenRecord {
  id: string
  sources: LogicSource[]
  divisor?: number
  rounding?: string
  target: LogicTarget
}

const monitorSize = 'power.monitorSizeCategory'

interface LegacySource {
  label: string
  collection: string
  filter?: DeviceCondition
}

/** The sources that older blocks name; screens look the labels up in "autoGear.logicBlocks.sources". */
export const legacySources: ReadonlyMap<string, LegacySource> = new Map([
  [
    'monitors_small',
    { label: 'Small monitors', collection: 'monitors', filter: { property: monitorSize, value: 'small' } },
  ],
  [
    'monitors_large',
    { label: 'Large monitors', collection: 'monitors', filter: { property: monitorSize, value: 'large' } },
  ],
  ['monitors_all', { label: 'All monitors', collection: 'monitors' }],
  ['cameras_all', { label: 'All cameras', collection: 'cameras' }],
  ['wireless_tx', { label: 'Wireless transmitters', collection: 'wireless' }],
  ['wireless_rx', { label: 'Wireless receivers', collection: 'wirelessReceivers' }],
])

interface LegacyTarget {
  label: string
  defaultName: string
  category: string
}

export const defaultBatteries = {
  smallMonitorBattery: 'Bebob V98micro (V-Mount)',
  largeMonitorBattery: 'Bebob V290RM-Cine (V-Mount)',
}

export const legacyTargets: ReadonlyMap<string, LegacyTarget> = new Map([
  [
    'smallMonitorBattery',
    {
      label: 'Battery for small monitors',
      defaultName: defaultBatteries.smallMonitorBattery,
      category: 'Monitoring Batteries',
    },
  ],
  [
    'largeMonitorBattery',
    {
      label: 'Battery for large monitors',
      defaultName: defaultBatteries.largeMonitorBattery,
      category: 'Monitoring Batteries',
    },
  ],
  [
    'cameraBattery',
    {
      label: 'Camera battery',
      defaultName: 'Bebob V150micro (V-Mount)',
      category: 'Camera Batteries',
    },
  ],
])

export interface FilterPreset {
  id: string
  /** English; screens look it up in "autoGear.logicBlocks.filterPresets". */
  label: string
  filter: { property: string; value: unknown }
}

export const filterPresets: Readonly<Record<string, readonly FilterPreset[]>> = {
  monitors: [
    { id: 'smallMonitors', label: 'Small monitors', filter: { property: monitorSize, value: 'small' } },
    { id: 'largeMonitors', label: 'Large monitors', filter: { property: monitorSize, value: 'large' } },
    {
      id: 'transmittingMonitors',
      label: 'Monitors with a transmitter',
      filter: { property: 'wirelessTx', value: true },
    },
  ],
  batteries: ['V-Mount', 'Gold-Mount', 'B-Mount'].map((mount) => ({
    id: `batteries${mount.replace('-', '')}`,
    label: `${mount} batteries`,
    filter: { property: 'mount_type', value: mount },
  })),
}

export interface PreferredBatteries {
  smallMonitorBattery?: string
  largeMonitorBattery?: string
  cameraBattery?: string
}

const text = (value: unknown): string => (value === undefined || value === null ? '' : String(value))
const isCurrent = (block: unknown): boolean => Array.isArray(ownValue(block, 'sources'))

/** Brings a block of the form {source, multiplier, target} into the current one; anything else stays as it is. */
export function convertLegacyBatteryRule(
  block: LogicBlock | OpenRecord,
  preferences: PreferredBatteries = {},
): LogicBlock {
  if (!isRecord(block) || isCurrent(block)) return block as LogicBlock
  const { id, source, multiplier, target } = block
  const from = legacySources.get(text(source)) ?? { collection: 'cameras', filter: undefined }
  const key = text(target)
  const known = legacyTargets.get(key)
  const preferred =
    key === 'smallMonitorBattery' || key === 'largeMonitorBattery'
      ? preferences[key]
      : preferences.cameraBattery
  return {
    id: id as string,
    sources: [
      {
        collection: from.collection,
        multiplier: typeof multiplier === 'number' && multiplier > 0 ? multiplier : 1,
        ...(from.filter && { filter: { ...from.filter } }),
      },
    ],
    rounding: 'ceil',
    target: known
      ? { kind: 'fixed', name: preferred || known.defaultName, category: known.category }
      : { kind: 'fixed', name: key, category: 'Camera Batteries' },
  }
}

export interface LogicBlockSummary {
  kind: 'v3' | 'v4'
  sources: {
    v3Source?: string
    collection?: string
    multiplier: number
    presetId: string | null
    filter?: DeviceCondition
  }[]
  divisor: number | null
  rounding: string | null
  targetName: string
  targetKind: string | null
}

function presetOf(collection: string, filter: unknown): string | null {
  const presets = Object.hasOwn(filterPresets, collection) ? (filterPresets[collection] ?? []) : []
  const found = presets.find(
    (preset) =>
      isRecord(filter) &&
      preset.filter.property === filter.property &&
      String(preset.filter.value) === String(filter.value),
  )
  return found?.id ?? null
}

function targetNameOf(target: unknown): string {
  if (!isRecord(target)) return ''
  if (target.kind === 'fixed') return text(target.name) || text(target.fallbackName)
  return target.kind === 'catalogMatch' ? text(target.fallbackName) || text(target.category) : ''
}

/** What a block of either form says, for screens that put it into words. */
export function describeLogicBlock(block: unknown): LogicBlockSummary | null {
  if (!isRecord(block)) return null
  const multiplierOf = (value: unknown) => (typeof value === 'number' ? value : 1)
  if (!isCurrent(block)) {
    return {
      kind: 'v3',
      sources: [{ v3Source: text(block.source), multiplier: multiplierOf(block.multiplier), presetId: null }],
      divisor: null,
      rounding: null,
      targetName: text(block.target),
      targetKind: null,
    }
  }
  const { sources, divisor, rounding, target } = block
  return {
    kind: 'v4',
    sources: (sources as unknown[]).filter(isRecord).map(({ collection, multiplier, filter }) => ({
      collection: text(collection),
      multiplier: multiplierOf(multiplier),
      presetId: presetOf(text(collection), filter),
      ...(isRecord(filter) && { filter: { ...filter } as DeviceCondition }),
    })),
    divisor: typeof divisor === 'number' && divisor > 0 ? divisor : null,
    rounding: text(rounding) || null,
    targetName: targetNameOf(target),
    targetKind: text(ownValue(target, 'kind')) || null,
  }
}
