/*
 * Finds devices in the catalogue by their properties and turns the target of a logic block into a
 * name and a category. `resolveRuleItem` takes a fixed target at its word and sends the other kind
 * through `findCatalogMatch`. `evaluateCondition` stands apart from that path and tests one device
 * against one condition, reading properties by the same dotted paths.
 */
import { isReservedName } from '@/data/devices'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { trimmedText } from '@/shared/utils/shape'
import type { OpenRecord } from '@/types'
import { type Catalog, monitorSizeCategory } from './deviceLookup'
import type { DeviceCondition, LogicTarget } from './logicBlocks'

/**
 * Goes one step down for each part of the path: "power.input" reads `power` first, then `input` in
 * it.
 */
const valueAt = (entity: unknown, path: string): unknown => path.split('.').reduce(ownValue, entity)

/** Whether a device of the catalogue fulfils a condition; none is always fulfilled. */
export function evaluateCondition(entity: unknown, condition: DeviceCondition | null | undefined): boolean {
  if (!condition) return true
  const { property, operator = 'eq', value } = condition
  // The size category is worked out by a function instead of being read from the device.
  const actual =
    property === 'power.monitorSizeCategory' ? monitorSizeCategory(entity) : valueAt(entity, property)
  switch (operator) {
    // Strict comparison: the text "12" does not equal the number 12.
    case 'eq':
      return actual === value
    case 'in':
      return Array.isArray(value) && value.includes(actual)
    case 'contains':
      return typeof actual === 'string' && actual.toLowerCase().includes(String(value).toLowerCase())
    // An operator that is not known here fulfils nothing.
    default:
      return false
  }
}

export interface CatalogMatch {
  key: string
  entry: OpenRecord
}

/** The first device in the catalogue's order with these properties. */
export function findCatalogMatch(
  catalog: Catalog,
  category: string | undefined,
  properties: OpenRecord = {},
): CatalogMatch | null {
  // With no properties, the category alone decides.
  const wanted = Object.entries(properties)
  // Stock devices do not name their category: the table in which they stand does.
  const search = (table: unknown, tableKey: string): CatalogMatch | null => {
    if (!isRecord(table)) return null
    for (const [key, entry] of Object.entries(table)) {
      if (!isRecord(entry) || isReservedName(key)) continue
      // Under `accessories.chargers`, a charger without a category of its own counts as
      // "chargers", the nearest table, not as "accessories".
      const isOfCategory = !category || (ownValue(entry, 'category') ?? tableKey) === category
      if (isOfCategory && wanted.every(([path, value]) => valueAt(entry, path) === value))
        return { key, entry }
      // Depth first: all that lies inside an entry is searched before its next neighbour.
      const deeper = search(entry, key)
      if (deeper) return deeper
    }
    return null
  }
  return search(catalog, '')
}

/** The gear that a logic block adds, or null where nobody can name it. */
export function resolveRuleItem(
  target: LogicTarget | null | undefined,
  catalog: Catalog,
): { name: string; category: string } | null {
  if (!isRecord(target)) return null
  const category = trimmedText(target.category)
  const fallback = trimmedText(target.fallbackName)
  if (target.kind === 'fixed') {
    const name = trimmedText(target.name) || fallback
    return name ? { name, category } : null
  }
  // Another kind gives nothing, even where the target has a fallback name.
  if (target.kind !== 'catalogMatch') return null
  const match = findCatalogMatch(catalog, target.category, target.properties)
  if (match) {
    // A device without a name goes by its key. The target's category comes before the device's
    // own.
    return {
      name: trimmedText(match.entry.name) || match.key,
      category: target.category || trimmedText(match.entry.category),
    }
  }
  return fallback ? { name: fallback, category } : null
}
