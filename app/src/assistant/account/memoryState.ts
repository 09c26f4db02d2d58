import { applyChanges, type Memory, recordIn, takeDown, toMemory } from '@/data/changes'
import { createEmptyState } from '@/data/createEmptyState'
import { getLongLists } from '@/data/records'
import type { SyncState } from '@/data/sync/syncPorts'

export type MemoryState = SyncState & { memory: Memory }

/** Whoever reads a long list before it is there gets an error: here all are there from the start. */
const emptyMemory = (): Memory =>
  toMemory({ ...createEmptyState(), ...Object.fromEntries(getLongLists().map((key) => [key, []])) })

/** Records that no disk keeps: the server has them. */
export function createMemoryState(memory: Memory = emptyMemory()): MemoryState {
  return {
    memory,
    read(key, id) {
      return recordIn(this.memory, key, id)
    },
    readAll(key) {
      const { state, longLists } = this.memory
      return longLists[key] ? takeDown(longLists[key]) : ((state[key] as object[] | undefined) ?? [])
    },
    commit(changes) {
      this.memory = applyChanges(this.memory, changes)
    },
    saved: async () => {},
  }
}
