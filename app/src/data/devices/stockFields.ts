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

const spellings: Record<string, readonly string[]> = {
  countryOfOrigin: ['countryOfOrigin', 'country_of_origin'],
}

/** The current value of an overridable field of a catalogue row, at whichever place the row keeps it. */
export function readStockField(row: unknown, field: string): unknown {
  const attributes = ownValue(row, 'attributes')
  const keys = spellings[field] ?? [field]
  const candidates = [
    ...keys.map((key) => ownValue(row, key)),
    ...keys.map((key) => attributeValue(attributes, key)),
  ]
  switch (field) {
    case 'aliases':
      return candidates.find((value) => Array.isArray(value)) ?? []
    case 'isCase':
      return candidates.find((value) => value !== undefined && value !== null) ?? false
    case 'countryOfOrigin':
    case 'stockValue':
    case 'kNumber':
    case 'photoUrl':
      return candidates.find((value) => value !== undefined && value !== null) ?? null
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
  'factoryId',
  '_doNotSync',
  '_hasOverride',
  '_overrideUpdatedAt',
])

/** What a row says about its device, by name. Rows of the static file keep it in their top-level fields. */
export function specificationOf(row: CatalogDevice): OpenRecord {
  const source = row.attributes ? splitAttributeValues(row.attributes).values : row
  return Object.fromEntries(
    Object.entries(source).filter(
      ([key, value]) =>
        !identityFields.has(key) && !isReservedName(key) && !/^\d+$/.test(key) && !isRecord(value),
    ),
  )
}
