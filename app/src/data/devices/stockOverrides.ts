/*
 * Stores a user's edits to a stock device as the difference from its catalogue row, and lays that
 * difference over the row again. Both directions use the same list of overridable fields and the
 * same reading of the specification, so what the first one records the second one can put back.
 * Neither changes the row it is given.
 */
import { isRecord, isSafeKey, nowIso, ownValue } from '@/shared/utils/plain'
import type { CatalogDevice, LibraryItem, OpenRecord, StockOverride } from '@/types'
import { splitAttributeValues } from './attributeValues'
import { OVERRIDABLE_FIELDS, readStockField, specificationOf } from './stockFields'

const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && value.length === 0)

function isSame(a: unknown, b: unknown): boolean {
  // Undefined, null, an empty string and an empty list count as one, so a form that turns null
  // into '' makes no change. 0 and false are not empty: false against null is a change.
  if (Object.is(a, b) || (isEmpty(a) && isEmpty(b))) return true
  if (Array.isArray(a) && Array.isArray(b))
    return a.length === b.length && a.every((value, index) => isSame(value, b[index]))
  if (!isRecord(a) || !isRecord(b)) return false
  return [...new Set([...Object.keys(a), ...Object.keys(b)])].every((key) =>
    isSame(ownValue(a, key), ownValue(b, key)),
  )
}

/** What the edited device changes on its catalogue row; null when it changes nothing. */
export function buildStockOverride(
  rawRow: CatalogDevice | null | undefined,
  edited: LibraryItem | null | undefined,
  category?: string,
): StockOverride | null {
  if (!rawRow?.id || !edited) return null
  const fields: StockOverride['fields'] = {}
  for (const field of OVERRIDABLE_FIELDS) {
    const value = ownValue(edited, field)
    // An undefined field was not given by the editor and is skipped, whereas null over 'DE' is
    // kept as a cleared field.
    if (value !== undefined && !isSame(value, readStockField(rawRow, field))) fields[field] = value
  }
  const attributes: OpenRecord = {}
  const current = specificationOf(rawRow)
  for (const [name, value] of Object.entries(splitAttributeValues(edited.attributes).values)) {
    if (!isSafeKey(name)) continue
    // A cleared attribute is stored as '' because leaving it out would let the catalogue's value
    // show through again in the merge.
    if (!isSame(value, ownValue(current, name))) attributes[name] = isEmpty(value) ? '' : value
  }
  if (Object.keys(attributes).length > 0) fields.attributes = attributes
  if (Object.keys(fields).length === 0) return null
  return {
    stockDeviceId: rawRow.id,
    category: category || edited.category || '',
    fields,
    updatedAt: nowIso(),
  }
}

const changedFields = (fields: OpenRecord) =>
  Object.fromEntries(
    OVERRIDABLE_FIELDS.filter((field) => Object.hasOwn(fields, field)).map((field) => [field, fields[field]]),
  )

/** The catalogue row with the user's changes over it. */
export function applyStockOverride(
  row: CatalogDevice,
  override: StockOverride | null | undefined,
): CatalogDevice {
  const fields = override?.fields
  if (!isRecord(fields)) return row
  const changed: CatalogDevice = {
    ...row,
    ...changedFields(fields),
    _hasOverride: true,
    _overrideUpdatedAt: override?.updatedAt,
  }
  // Once a row has `attributes`, specificationOf reads nothing else, so the whole specification
  // has to be copied in beneath the changes.
  if (isRecord(fields.attributes)) changed.attributes = { ...specificationOf(row), ...fields.attributes }
  return changed
}
