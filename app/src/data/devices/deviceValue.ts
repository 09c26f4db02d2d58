import { ownValue } from '@/shared/utils/plain'
import { attributeValue, OVERRIDABLE_FIELDS, readStockField } from './stockFields'

/**
 * The one way to read a value of a device, whether it comes from the backend, the static file or the user.
 * Undefined means that the value is not known; also where the user cleared it.
 */
export function deviceValue(entry: unknown, key: string): unknown {
  if (OVERRIDABLE_FIELDS.includes(key)) return readStockField(entry, key) ?? undefined
  const value = attributeValue(ownValue(entry, 'attributes'), key)
  if (value === '') return undefined
  return value ?? ownValue(entry, key) ?? undefined
}

/** A value that is a finite number, or a text that holds nothing else ("12.5"). */
export function deviceNumber(entry: unknown, key: string): number | undefined {
  const value = deviceValue(entry, key)
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined
}
