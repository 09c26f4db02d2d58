import { use, useCallback, useRef } from 'react'
import { useStore } from 'zustand'
import type { RecordList, ShortList, SingleRecord } from '@/data/recordKind'
import { appStore } from '../state/appStore'
import { loadRecords } from './loadRecords'
import { findRecord, isLoaded, listOf } from './read'

type Row = { id: string }

/** All records of a kind; the component renders again when one of them changes. */
export const useRecords = <T extends Row>({ key }: ShortList<T>) =>
  useStore(appStore, (memory) => listOf(key, memory)) as readonly T[]

/**
 * Reads a list that may be long: until it is there, the nearest `Suspense` shows its placeholder. A page, a project's
 * tab or section that names it in `needs` appears with it.
 */
export function useLoaded<T extends Row>(kind: RecordList<T>): readonly T[] {
  use(loadRecords(kind))
  return useStore(appStore, (memory) => listOf(kind.key, memory)) as readonly T[]
}

/** Reads what a list comes to, such as a sum; the component renders again only when that is another value. */
export function useFromLoaded<T extends Row, Value>(
  kind: RecordList<T>,
  select: (records: readonly T[]) => Value,
): Value {
  use(loadRecords(kind))
  return useStore(appStore, (memory) => select(listOf(kind.key, memory) as readonly T[]))
}

/**
 * Like `useLoaded`, but while it is held the list stays as it was and nothing renders: when thousands of records are
 * written, drawing each step takes longer than all of them.
 */
export function useHeldList<T extends Row>(kind: RecordList<T>, isHeld: boolean): readonly T[] {
  use(loadRecords(kind))
  const shown = useRef<readonly Row[]>(null)
  return useStore(appStore, (memory) => {
    if (!isHeld || !shown.current) shown.current = listOf(kind.key, memory)
    return shown.current
  }) as readonly T[]
}

/** Reads a list for the frame, which waits for nothing: undefined until somebody else has loaded it. */
export const useIfLoaded = <T extends Row>(kind: RecordList<T>) =>
  useStore(appStore, (memory) => (isLoaded(kind, memory) ? listOf(kind.key, memory) : undefined)) as
    | readonly T[]
    | undefined

/** Reads one record; edits of others do not render the component again. It waits for a long list. */
export function useRecord<T extends Row>(kind: RecordList<T>, id: string): T | undefined {
  use(loadRecords(kind))
  return useStore(appStore, (memory) => findRecord(kind.key, id, memory)) as T | undefined
}

/** Reads records of any kind: the component renders again with each edit while it needs them. */
export const useMemory = (isNeeded: boolean) => useStore(appStore, (memory) => (isNeeded ? memory : null))

/** Reads a record that exists once per person. */
export const useSingle = <T extends object>({ key }: SingleRecord<T>) =>
  useStore(
    appStore,
    // React starts a task of its own after each render that brings another function.
    useCallback(({ state }) => state[key], [key]),
  ) as T
