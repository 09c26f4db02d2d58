import type { AppState } from '@/types'
import { isLongList, recordKinds } from '../records'
import type { Change } from './changes'

type Row = { id: string }

const none: readonly Row[] = []

/** What leads from one list of records to another. Those that stay the same objects count as unchanged. */
export function changesOfList(key: string, before: readonly Row[], after: readonly Row[]): Change[] {
  // Of a long list most edits leave all but one record as they were.
  const shorter = Math.min(before.length, after.length)
  let start = 0
  while (start < shorter && before[start] === after[start]) start++
  let end = 0
  while (end < shorter - start && before.at(-1 - end) === after.at(-1 - end)) end++
  const between = <T extends Row>(records: readonly T[]) => records.slice(start, records.length - end)

  const gone = new Map(
    between(before).map((record, index) => [record.id, { before: record, place: start + index }]),
  )
  const changes = between(after).flatMap((record, index): Change[] => {
    const known = gone.get(record.id)?.before
    gone.delete(record.id)
    if (known === record) return []
    return [{ key, id: record.id, before: known, after: record, place: known ? undefined : start + index }]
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
