/*
 * Splits a device's list of attributes into two maps under the same names, one of values and one
 * of descriptions, and tells the attribute type of a plain value.
 */
import { isRecord, isSafeKey } from '@/shared/utils/plain'
import type { DeviceAttribute, DeviceAttributeType, OpenRecord } from '@/types'

type AttributeMeta = Partial<Omit<DeviceAttribute, 'name' | 'value'>>

const metaFields = ['id', 'displayName', 'type', 'unit', 'category', 'sortOrder', 'quantity'] as const

/**
 * Null, undefined and plain objects come out as 'string' too.
 */
export const attributeTypeOf = (value: unknown): DeviceAttributeType => {
  if (typeof value === 'boolean') return 'boolean'
  if (typeof value === 'number') return 'number'
  if (Array.isArray(value)) return 'array'
  return 'string'
}

/** The values of a device's attributes by name, and what else is known of each. Reads the older map form too. */
export function splitAttributeValues(attributes: unknown): {
  values: OpenRecord
  meta: Record<string, AttributeMeta>
} {
  // A map is handed on as the same object, not as a copy.
  if (isRecord(attributes)) return { values: attributes, meta: {} }
  const values: OpenRecord = {}
  const meta: Record<string, AttributeMeta> = {}
  for (const attribute of Array.isArray(attributes) ? attributes : []) {
    if (!isRecord(attribute) || typeof attribute.name !== 'string' || !attribute.name) continue
    const { name } = attribute
    if (!isSafeKey(name)) continue
    values[name] = attribute.value
    // Fields that an entry lacks are set to undefined; a later entry of the same name overwrites
    // both maps.
    meta[name] = Object.fromEntries(metaFields.map((field) => [field, attribute[field]]))
  }
  return { values, meta }
}
