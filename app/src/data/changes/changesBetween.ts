import type { AppState } from '@/types'
import { isLongList, recordKinds } from '../records'
import type { Change } from './changes'

type Row = { id: string }

const none: readonly Row[] = []

/** What leads from one list of records to another. Those that stay the same objects count as unchanged. */
export function changesOfList(key: string, before: readonly Row[], after: readonly Row[]): Change[] {
  const gone = new Map(before.map((record, place) => [record.id, { before: record, place }]))
  const changes = after.flatMap((record, place): Change[] => {
    const known = gone.get(record.id)?.before
    gone.delete(record.id)
    if (known === record) return []
    return [{ key, id: record.id, before: known, after: record, place: known ? undefined : place }]
  })
  // From the end, so that each comes back to its place when the order is turned round.
  for (const [id, removed] of [...gone].reverse()) changes.push({ key, id, ...removed })
  return changes
}

/**
 * What leads from one whole state to another. What the second one does not mention stays. A long list that the first one
 * lacks has to be loaded before: nobody has looked what it holds.
 */
export const changesBetween = (before: AppState, after: AppState): Change[] =>
  Object.entries(after).flatMap(([key, value]): Change[] => {
    const old = before[key]
    if (old === value) return []
    if (isLongList(key) && !old) throw new Error(`Call loadRecords(${key}) first`)
    const shape = recordKinds.get(key)?.shape ?? 'global'
    return shape === 'list'
      ? changesOfList(key, (old as Row[] | undefined) ?? none, (value as Row[] | undefined) ?? none)
      : [{ key, id: shape, before: old as object | undefined, after: value as object | undefined }]
  })
