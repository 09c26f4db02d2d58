import { entityRegistry } from '@/data/sync'
import { withEditTime } from '@/shared/utils/editTime'
import type { AppState } from '@/types'
import { getAppState, type RecordChange, useAppState, type WriteOptions, writeAppState } from './appStore'

const empty: readonly never[] = Object.freeze([])

export const typeOf = (stateKey: string) =>
  entityRegistry.find((entity) => entity.stateKey === stateKey)?.type ?? stateKey

/** The records of one list of the state, by its key ("ownedGear", "expenses" ...). */
export function getCollection<T extends { id: string }>(
  stateKey: string,
  state: AppState = getAppState(),
): readonly T[] {
  const value = state[stateKey]
  return Array.isArray(value) ? (value as T[]) : empty
}

export const useCollection = <T extends { id: string }>(stateKey: string): readonly T[] =>
  useAppState((state) => getCollection<T>(stateKey, state))

function changedRecords(
  type: string,
  before: readonly { id: string }[],
  after: readonly { id: string }[],
): RecordChange[] {
  const old = new Map(before.map((record) => [record.id, record]))
  const changes: RecordChange[] = []
  for (const record of after) {
    if (old.get(record.id) !== record) changes.push({ type, id: record.id, payload: record })
    old.delete(record.id)
  }
  for (const id of old.keys()) changes.push({ type, id, payload: null })
  return changes
}

/** Changes one list; records that the updater leaves as they are count as unchanged. */
export function setCollection<T extends { id: string }>(
  stateKey: string,
  update: readonly T[] | ((records: readonly T[]) => readonly T[]),
  options?: WriteOptions,
): void {
  const before = getCollection<T>(stateKey)
  const after = typeof update === 'function' ? update(before) : update
  if (after === before) return
  writeAppState(
    (state) => ({ ...state, [stateKey]: after }),
    changedRecords(typeOf(stateKey), before, after),
    options,
  )
}

/** Adds the record, or replaces the one with its id. */
export function putRecord<T extends { id: string }>(
  stateKey: string,
  edited: T,
  options?: WriteOptions,
): void {
  const record = options?.received ? edited : withEditTime(edited)
  setCollection<T>(
    stateKey,
    (records) =>
      records.some(({ id }) => id === record.id)
        ? records.map((other) => (other.id === record.id ? record : other))
        : [...records, record],
    options,
  )
}

export function removeRecord(stateKey: string, id: string, options?: WriteOptions): void {
  setCollection(
    stateKey,
    (records) =>
      records.some((record) => record.id === id) ? records.filter((record) => record.id !== id) : records,
    options,
  )
}
