import { isRecord } from '@/shared/utils/plain'
import { mapList } from '@/shared/utils/shape'
import type { OpenRecord } from '@/types'

const isIdField = (field: string) => field === 'id' || /(?:Id|_id)s?$/.test(field)

/**
 * Passes every id at any depth through `change`, a record's own and those that it refers to. Parts without a
 * changed id stay the same objects.
 */
export function mapIds<T>(value: T, change: (id: unknown, field: string) => unknown, field = ''): T {
  if (Array.isArray(value)) return mapList(value, (entry) => mapIds(entry, change, field)) as T
  if (!isRecord(value)) return isIdField(field) ? (change(value, field) as T) : value
  let copy: OpenRecord | null = null
  for (const [key, old] of Object.entries(value)) {
    const next = mapIds(old, change, key)
    if (next === old) continue
    copy ??= { ...value }
    copy[key] = next
  }
  return (copy ?? value) as T
}
