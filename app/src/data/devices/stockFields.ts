import { isRecord, ownValue } from '@/shared/utils/plain'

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
