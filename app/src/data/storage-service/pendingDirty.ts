import { findKind } from '@/data/sync'
import type { AppState, EntityRecord } from '@/types'

/** Changes that wait to be sent: per collection and record id. */
export type PendingDirty = ReadonlyMap<string, ReadonlyMap<string, { data: unknown; isDelete: boolean }>>

/** The state with the waiting changes in it, so that none of them is missing from what is saved. */
export function withPendingDirty<State extends Partial<AppState>>(state: State, dirty: PendingDirty): State {
  const next: Partial<AppState> = { ...state }
  let isChanged = false
  for (const [collection, entries] of dirty) {
    const key = findKind(collection)?.key ?? collection
    const list = next[key]
    if (!entries.size || !Array.isArray(list)) continue
    const records = new Map((list as EntityRecord[]).map((record) => [record.id, record]))
    for (const [id, { data, isDelete }] of entries) {
      if (isDelete) records.delete(id)
      else if (data) records.set(id, data as EntityRecord)
    }
    const merged = [...records.values()]
    if (merged.length === list.length && merged.every((record, index) => record === list[index])) continue
    next[key] = merged
    isChanged = true
  }
  return isChanged ? (next as State) : state
}
