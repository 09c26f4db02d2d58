import { dayMs } from '@common/wallTime'
import { isRecord } from '@/shared/utils/plain'

export interface PrunedRows<T> {
  kept: readonly T[]
  prunedIds: string[]
}

/** Drops soft-deleted rows whose retention is over. Without a valid time a row stays. */
export function pruneTombstones<T>(
  rows: readonly T[] | unknown,
  { nowMs, retentionDays = 30 }: { nowMs?: number; retentionDays?: number } = {},
): PrunedRows<T> {
  const list: readonly T[] = Array.isArray(rows) ? rows : []
  if (typeof nowMs !== 'number' || !Number.isFinite(nowMs)) return { kept: list, prunedIds: [] }
  const cutOff = nowMs - Math.max(0, retentionDays) * dayMs
  const prunedIds: string[] = []
  const kept = list.filter((row) => {
    if (!isRecord(row) || row.deleted !== true) return true
    const time = Date.parse(String(row.updated_at || row.created_at))
    if (!(time < cutOff)) return true
    if (row.id) prunedIds.push(row.id as string)
    return false
  })
  return { kept: kept.length === list.length ? list : kept, prunedIds }
}
