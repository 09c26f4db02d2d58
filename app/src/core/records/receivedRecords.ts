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

/** The records of this page for what brings them in step with others: by the names of their kinds, and as they stand. */
export const receivedRecords = {
  read: (key: string, id: string): object | undefined => recordIn(memoryWith(key), key, id),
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
