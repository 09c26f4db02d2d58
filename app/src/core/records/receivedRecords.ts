import { type Changes, recordIn, takeDown } from '@/data/changes'
import { isLongList } from '@/data/records'
import { permitReceived } from '@/data/storage-service/permitReceived'
import { appStore } from '../state/appStore'
import { commitChanges } from '../state/commitChanges'
import { expectLoaded } from './read'

function memoryWith(key: string) {
  expectLoaded({ key, isLong: isLongList(key) })
  return appStore.getState()
}

type Row = { id: string }

/** An index takes longer than so many looks through the list. */
const fewLooks = 50
const looks = new WeakMap<readonly Row[], number>()
const indexes = new WeakMap<readonly Row[], ReadonlyMap<string, Row>>()

/** After an edit a few records are looked for before the list is another one, after a week away thousands. */
function findIn(records: readonly Row[], id: string): Row | undefined {
  const index = indexes.get(records)
  if (index) return index.get(id)
  const count = (looks.get(records) ?? 0) + 1
  looks.set(records, count)
  if (count > fewLooks) indexes.set(records, new Map(records.map((record) => [record.id, record])))
  return records.find((record) => record.id === id)
}

/** The records of this page for what brings them in step with others: by the names of their kinds, and as they stand. */
export const receivedRecords = {
  read(key: string, id: string): object | undefined {
    const memory = memoryWith(key)
    const records = memory.state[key]
    return Array.isArray(records) ? findIn(records, id) : recordIn(memory, key, id)
  },
  readAll(key: string): readonly object[] {
    const { state, longLists } = memoryWith(key)
    const value = (longLists[key] && takeDown(longLists[key])) ?? state[key] ?? []
    return Array.isArray(value) ? value : [value as object]
  },
  /** What others have written: it is shown and saved, but neither undone nor sent back. */
  commit(changes: Changes, from?: { byColleague: boolean }): void {
    permitReceived(changes)
    commitChanges(
      changes.filter(({ before, after }) => before !== after),
      { ...from, received: true },
    )
  },
}
