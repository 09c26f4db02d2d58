import { groupBy } from '@common/groupBy'
import type { IDBPObjectStore } from 'idb'
import type { MainSchema } from './indexedDb'
import { rangeOf } from './rowStore'
import type { RecordChange, StateChange } from './stateChanges'

type RecordStore = Pick<
  IDBPObjectStore<MainSchema, ['records'], 'records', 'readwrite'>,
  'count' | 'getAllKeys'
>

/** Fewer are removed sooner than looked for. */
const leastRemovals = 50

/**
 * Removals of records that were never stored. Ten thousand imported records each take away the mark of a deletion that
 * none of them had: one look spares the database as many requests as the records themselves need.
 */
export async function findVainRemovals(
  changes: readonly StateChange[],
  records: RecordStore,
): Promise<ReadonlySet<StateChange>> {
  const vain = new Set<StateChange>()
  const ofRecords = changes.filter((change): change is RecordChange => change.kind === 'record')
  for (const [key, ofKey] of groupBy(ofRecords, (change) => change.key)) {
    const removals = ofKey.filter(({ value }) => !value)
    if (removals.length < leastRemovals) continue
    const range = rangeOf(key)
    if ((await records.count(range)) >= removals.length) continue
    const there = new Set((await records.getAllKeys(range)).map(([, id]) => id))
    for (const { id, value } of ofKey) {
      if (value) there.add(id)
    }
    for (const removal of removals) {
      if (!there.has(removal.id)) vain.add(removal)
    }
  }
  return vain
}
