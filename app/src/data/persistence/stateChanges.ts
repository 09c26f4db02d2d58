import { isRecord } from '@/shared/utils/plain'
import { compareRows, rowsById } from '@/shared/utils/rows'
import type { AppState, EntityRecord } from '@/types'

export interface RecordChange {
  kind: 'record'
  key: string
  id: string
  value: EntityRecord | undefined
}

/**
 * One difference between two states, as it is stored: a record of a list, the order of a list, or the whole
 * value of any other key. An undefined value means deleted.
 */
export type StateChange =
  | RecordChange
  | { kind: 'order'; key: string; ids: readonly string[] }
  | { kind: 'value'; key: string; value: unknown }

/** The time of the last save is kept beside the records, not among them. */
const keptElsewhere = new Set(['lastSaved'])

/** The entries of any list by id. One without an id of its own stays, under a key that no id can be. */
function entriesOf(value: unknown): Map<string | symbol, EntityRecord> {
  const entries = new Map<string | symbol, EntityRecord>()
  for (const entry of Array.isArray(value) ? (value as EntityRecord[]) : []) {
    const id = isRecord(entry) && typeof entry.id === 'string' ? entry.id : ''
    entries.set(id && !entries.has(id) ? id : Symbol(), entry)
  }
  return entries
}

/** Whether a value is stored as single records. Any other list is stored as one value. */
export const isRecordList = (value: unknown): boolean => rowsById(value) !== null

function compareLists(
  key: string,
  before: ReadonlyMap<string, EntityRecord> | null,
  after: ReadonlyMap<string, EntityRecord>,
): StateChange[] {
  const { written, removed, order } = compareRows(before, after)
  return [
    ...written.map((value): StateChange => ({ kind: 'record', key, id: value.id, value })),
    ...removed.map((id): StateChange => ({ kind: 'record', key, id, value: undefined })),
    ...(order ? [{ kind: 'order', key, ids: order } as const] : []),
  ]
}

/**
 * What has to be written to bring a stored `before` to `after`. States share what did not change, so comparing
 * identities is enough. A key that `after` lacks stays as it is; one that it holds as undefined is deleted.
 */
export function compareStates(before: Partial<AppState>, after: Partial<AppState>): StateChange[] {
  return Object.entries(after).flatMap(([key, value]): StateChange[] => {
    const old = before[key]
    if (old === value || keptElsewhere.has(key)) return []
    const records = rowsById<EntityRecord>(value)
    return records ? compareLists(key, rowsById(old), records) : [{ kind: 'value', key, value }]
  })
}

/** What a state holds in the place of a change. */
export function storedValue(state: Partial<AppState>, change: StateChange): unknown {
  const value = state[change.key]
  if (change.kind === 'value') return value
  const list = Array.isArray(value) ? (value as EntityRecord[]) : undefined
  return change.kind === 'order'
    ? list?.map((record) => record?.id)
    : list?.find(({ id }) => id === change.id)
}

/** Sorts records as the list of ids says; those that it does not name keep their place at the end. */
export function orderRecords(records: readonly EntityRecord[], ids: readonly string[]): EntityRecord[] {
  const places = new Map(ids.map((id, index) => [id, index]))
  const placeOf = (record: EntityRecord) => places.get(record?.id) ?? ids.length
  return [...records].sort((a, b) => placeOf(a) - placeOf(b))
}

/** The state with the changes in it; everything else stays the same object. */
export function applyStateChanges<State extends Partial<AppState>>(
  state: State,
  changes: readonly StateChange[],
): State {
  const next: Record<string, unknown> = { ...state }
  const lists = new Map<string, Map<string | symbol, EntityRecord>>()
  const listOf = (key: string) => {
    const list = lists.get(key) ?? entriesOf(next[key])
    lists.set(key, list)
    return list
  }
  for (const change of changes) {
    if (change.kind === 'value') {
      if (change.value === undefined) delete next[change.key]
      else next[change.key] = change.value
    } else if (change.kind === 'record') {
      const list = listOf(change.key)
      if (change.value) list.set(change.id, change.value)
      else list.delete(change.id)
    }
  }
  for (const [key, list] of lists) next[key] = [...list.values()]
  for (const change of changes) {
    if (change.kind === 'order')
      next[change.key] = orderRecords((next[change.key] as EntityRecord[] | undefined) ?? [], change.ids)
  }
  return next as State
}
