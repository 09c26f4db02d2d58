import { isRecord } from '@/shared/utils/plain'

/** "contactId", "productionContactId", "witness_contact_ids" ... */
const contactField = /contact_?ids?$/i

/**
 * Passes every contact id in a record through `resolve`; undefined removes the reference. Parts without a
 * changed reference stay the same objects.
 */
export function mapContactReferences<T>(value: T, resolve: (id: string) => string | undefined): T {
  if (Array.isArray(value)) {
    const mapped = value.map((entry) => mapContactReferences(entry, resolve))
    return mapped.some((entry, index) => entry !== value[index]) ? (mapped as T) : value
  }
  if (!isRecord(value)) return value
  let copy: Record<string, unknown> | null = null
  for (const [field, entry] of Object.entries(value)) {
    const mapped = contactField.test(field) ? mapIds(entry, resolve) : mapContactReferences(entry, resolve)
    if (mapped === entry) continue
    copy ??= { ...value }
    if (mapped === undefined) delete copy[field]
    else copy[field] = mapped
  }
  return (copy as T | null) ?? value
}

function mapIds(value: unknown, resolve: (id: string) => string | undefined): unknown {
  if (typeof value === 'string') return value ? resolve(value) : value
  if (!Array.isArray(value)) return value
  const ids = value.flatMap((id) => (typeof id === 'string' && id ? (resolve(id) ?? []) : [id]))
  return ids.length === value.length && ids.every((id, index) => id === value[index]) ? value : ids
}
