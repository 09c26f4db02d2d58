import { use } from 'react'
import { useStore } from 'zustand'
import type { Memory } from '@/data/changes'
import type { AnyList, RecordList } from '@/data/recordKind'
import { appStore, getMemory } from '../state/appStore'
import { loadRecords } from './loadRecords'
import { expectLoaded } from './read'

type Row = { id: string; deleted?: boolean; deletedAt?: string | null }

const isLive = ({ deleted, deletedAt }: Row) => !deleted && !deletedAt

interface IndexOptions<T> {
  /** What the records are asked for by: their project, or the floor plan or shooting day that they are of. */
  groupOf: (record: T) => string
  order: (a: T, b: T) => number
}

const nothing: readonly never[] = Object.freeze([])

function useOnceLoaded<T>(kind: AnyList, select: (memory: Memory) => T): T {
  use(loadRecords(kind))
  return useStore(appStore, select)
}

/**
 * The living records of one kind by their project, in order. An edit costs one look at its list, however much lies in
 * other projects, whose lists stay the same objects: nothing that shows them renders again.
 */
export function createPartIndex<T extends Row>(kind: RecordList<T>, { groupOf, order }: IndexOptions<T>) {
  const { key } = kind
  const groups = new Map<string, Map<string, T>>()
  const lists = new Map<string, readonly T[]>()
  let seen: readonly (readonly T[])[] = []

  function put(record: T) {
    const name = groupOf(record)
    const group = groups.get(name) ?? new Map<string, T>()
    groups.set(name, group.set(record.id, record))
    lists.delete(name)
  }

  function drop(record: T) {
    const name = groupOf(record)
    groups.get(name)?.delete(record.id)
    lists.delete(name)
  }

  /** Most edits change one record: what stands alike at both ends is passed over. */
  function follow(before: readonly T[], after: readonly T[]) {
    let start = 0
    while (start < after.length && before[start] === after[start]) start += 1
    let end = 0
    const shorter = Math.min(before.length, after.length) - start
    while (end < shorter && before.at(-1 - end) === after.at(-1 - end)) end += 1
    const gone = new Set(before.slice(start, before.length - end))
    const added = after.slice(start, after.length - end).filter((record) => !gone.delete(record))
    for (const record of gone) drop(record)
    for (const record of added) put(record)
  }

  function read(memory: Memory, name: string): readonly T[] {
    const shelves = (memory.longLists[key] ?? [memory.state[key] ?? nothing]) as readonly (readonly T[])[]
    const isSame = shelves.length === seen.length && shelves.every((shelf, index) => shelf === seen[index])
    if (!isSame) {
      for (let index = 0; index < Math.max(shelves.length, seen.length); index++) {
        if (shelves[index] !== seen[index]) follow(seen[index] ?? nothing, shelves[index] ?? nothing)
      }
    }
    seen = shelves
    const known = lists.get(name)
    if (known) return known
    const sorted = [...(groups.get(name)?.values() ?? nothing)].sort(order)
    // Kept in order: after the next edit only what changed has to find its place again.
    if (sorted.length) groups.set(name, new Map(sorted.map((record) => [record.id, record])))
    const list = sorted.length ? sorted.filter(isLive) : nothing
    lists.set(name, list)
    return list
  }

  /** The records of one group. Those of a long list need `loadRecords` before. */
  function get(name: string): readonly T[] {
    expectLoaded(kind)
    return read(getMemory(), name)
  }

  return {
    get,
    /** Renders again only when a record of this project changed. It waits for a long list. */
    use: (name: string) => useOnceLoaded(kind, (memory) => read(memory, name)),
    /** Finds one record; undefined also for a deleted one. */
    find(name: string, id: string): T | undefined {
      get(name)
      const record = groups.get(name)?.get(id)
      return record && isLive(record) ? record : undefined
    },
  }
}
