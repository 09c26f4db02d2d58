import { isRecord } from '@/shared/utils/plain'
import { priceFields } from '../priceFields'

/** Stands in place of what not every member may see. */
export const maskedValue = '•••'

const moneyElsewhere = ['price', 'unitPrice', 'rate', 'cost', 'replacement_value', 'discount', 'iban']
const personal = ['email', 'phone', 'mobile', 'contactPhone', 'contactEmail', 'address', 'street'].concat([
  'emergencyContact',
  'birthday',
  'dietary',
])
const sensitive: ReadonlySet<unknown> = new Set([...priceFields, ...moneyElsewhere, ...personal])

/** Fields inside others are named with their way there, as in "lenses.price". */
const isSensitive = (name: unknown) =>
  typeof name === 'string' && name.split('.').some((part) => sensitive.has(part))

const maskEnds = (value: Record<string, unknown>) => ({ ...value, from: maskedValue, to: maskedValue })

/** A copy without money and contact data: all members read it, whatever else they may see. */
export function redactSensitiveFields(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(redactSensitiveFields)
  if (!isRecord(value)) return value
  const copy = Object.fromEntries(
    Object.entries(value).map(([key, part]) => {
      if (isSensitive(key)) return [key, maskedValue]
      if (key !== 'fields' || !Array.isArray(part)) return [key, redactSensitiveFields(part)]
      const fields = part.map((field) =>
        isRecord(field) && isSensitive(field.name) ? maskEnds(field) : redactSensitiveFields(field),
      )
      return [key, fields]
    }),
  )
  return isSensitive(value.field) ? maskEnds(copy) : copy
}
