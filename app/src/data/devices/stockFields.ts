import { isRecord, ownValue } from '@/shared/utils/plain'
import type { CatalogDevice, OpenRecord } from '@/types'
import { splitAttributeValues } from './attributeValues'
import { isReservedName } from './deviceCategories'

/**
 * Fields of a stock device that a user can change without making an own copy. Never `id` and `category`,
 * nor the name, by which packages and gear lists find the device.
 */
export const OVERRIDABLE_FIELDS: readonly string[] = [
  'brand',
  'notes',
  'countryOfOrigin',
  'stockValue',
  'isCase',
  'kNumber',
  'aliases',
  'photoUrl',
]

/** One attribute of a row, whether its attributes are a map or a list; undefined when it has none of the name. */
export function attributeValue(attributes: unknown, name: string): unknown {
  if (!Array.isArray(attributes)) return ownValue(attributes, name)
  const attribute = attributes.findLast((entry) => isRecord(entry) && entry.name === name)
  return ownValue(attribute, 'value')
}

const isKnown = (value: unknown) => value !== undefined && value !== null

function firstValue(row: unknown, keys: readonly string[], accepts: (value: unknown) => boolean): unknown {
  for (const key of keys) {
    const value = ownValue(row, key)
    if (accepts(value)) return value
  }
  const attributes = ownValue(row, 'attributes')
  if (attributes) {
    for (const key of keys) {
      const value = attributeValue(attributes, key)
      if (accepts(value)) return value
    }
  }
  return undefined
}

/** The current value of an overridable field of a catalogue row, at whichever place the row keeps it. */
export function readStockField(row: unknown, field: string): unknown {
  switch (field) {
    case 'aliases':
      return firstValue(row, ['aliases'], Array.isArray) ?? []
    case 'isCase':
      return firstValue(row, ['isCase'], isKnown) ?? false
    case 'countryOfOrigin':
      return firstValue(row, ['countryOfOrigin', 'country_of_origin'], isKnown) ?? null
    case 'stockValue':
    case 'kNumber':
    case 'photoUrl':
      return firstValue(row, [field], isKnown) ?? null
    default:
      return ownValue(row, field)
  }
}

/** Fields that say which device it is, or stand in their own place of a library item. */
const identityFields = new Set([
  'id',
  'name',
  'brand',
  'notes',
  'verified_source',
  'model',
  'stockValue',
  'countryOfOrigin',
  'country_of_origin',
  'isCase',
  'photoUrl',
  'subcategory',
  'floorplanIcon',
  'iconSize',
  'factoryId',
  '_doNotSync',
  '_hasOverride',
  '_overrideUpdatedAt',
])

/** Whether a fact can be called so; other names mean something else in the record of a device. */
export const isFactName = (name: string): boolean =>
  !identityFields.has(name) && !isReservedName(name) && !/^\d+$/.test(name)

/** What a row says about its device, by name. Rows of the static file keep it in their top-level fields. */
export function specificationOf(row: CatalogDevice): OpenRecord {
  const source = row.attributes ? splitAttributeValues(row.attributes).values : row
  return Object.fromEntries(
    Object.entries(source).filter(([key, value]) => isFactName(key) && !isRecord(value)),
  )
}
