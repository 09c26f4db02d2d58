import { fractionalKeysAfter, fractionalKeysBetween, isKey } from './fractionalIndex'

/** What stands in an order of its own. */
export interface Ordered {
  id: string
  sort_index?: string
  is_subshot?: boolean
  parent_shot_id?: string | null
}

export interface NewKey {
  id: string
  sort_index: string
}

const keyOf = ({ sort_index = '' }: Ordered) => sort_index

/** Sorts by key, then by id: two devices that added something offline show the same order. */
export function byPlace(a: Ordered, b: Ordered): number {
  const [one, other] = keyOf(a) === keyOf(b) ? [a.id, b.id] : [keyOf(a), keyOf(b)]
  if (one < other) return -1
  if (one > other) return 1
  return 0
}

const longestKey = 10

/** Sub-shots have no place of their own: they stand behind their parent. */
export const parentIdOf = ({ is_subshot, parent_shot_id }: Ordered): string | null =>
  (is_subshot && parent_shot_id) || null

/** The key of a sub-shot whose parent has got another one. */
export const withParentKey = (key: string, parentKey: string): string =>
  `${parentKey}.${key.split('.')[1] ?? '001'}`

/**
 * New keys where those of a list no longer order it: one is missing, invalid, there twice or too long. All devices
 * arrive at the same.
 */
export function repairKeys(records: readonly Ordered[], isForced = false): NewKey[] {
  const ids = new Set(records.map(({ id }) => id))
  const isFollower = (record: Ordered) => ids.has(parentIdOf(record) ?? '')
  const main = records.filter((record) => !isFollower(record)).sort(byPlace)
  const isSound = main.every(
    (record, index) =>
      isKey(record.sort_index) &&
      record.sort_index.length <= longestKey &&
      record.sort_index !== main[index - 1]?.sort_index,
  )
  const keys = isSound && !isForced ? main.map(keyOf) : fractionalKeysAfter(null, main.length)
  const byId = new Map(main.map(({ id }, index) => [id, keys[index] ?? '']))
  return records.flatMap((record) => {
    const parentKey = isFollower(record) && byId.get(parentIdOf(record) ?? '')
    const key = parentKey ? withParentKey(keyOf(record), parentKey) : byId.get(record.id)
    return key && key !== record.sort_index ? [{ id: record.id, sort_index: key }] : []
  })
}

/**
 * Keys for what comes right after a certain record, or before all others: none of them is taken by a record that is not
 * on screen. Null when none fit there.
 */
export function keysAfter(
  records: readonly Ordered[],
  previous: string | null | undefined,
  count: number,
  moved: ReadonlySet<string> = new Set(),
): string[] | null {
  let next: string | undefined
  for (const record of records) {
    const key = record.sort_index
    if (!isKey(key) || moved.has(record.id) || (previous && key <= previous)) continue
    if (!next || key < next) next = key
  }
  return fractionalKeysBetween(previous, next, count)
}

/** The members of the longest row that already ascends: what stays where it is. */
function ascending(keys: readonly (string | undefined)[]): ReadonlySet<number> {
  const ends: number[] = []
  const before: (number | undefined)[] = []
  for (const [index, key] of keys.entries()) {
    if (!isKey(key)) continue
    let place = ends.findIndex((end) => (keys[end] ?? '') >= key)
    if (place < 0) place = ends.length
    before[index] = ends[place - 1]
    ends[place] = index
  }
  const kept = new Set<number>()
  for (let at = ends.at(-1); at !== undefined; at = before[at]) kept.add(at)
  return kept
}

/** New keys that put records into the order in which they are given; as few as possible get one. */
export function keysInOrder(records: readonly Ordered[]): NewKey[] {
  const kept = ascending(records.map(({ sort_index }) => sort_index))
  const keys: NewKey[] = []
  let waiting: Ordered[] = []
  let last: string | undefined
  const place = (next: string | undefined) => {
    const free = fractionalKeysBetween(last, next, waiting.length)
    for (const [index, { id }] of waiting.entries()) keys.push({ id, sort_index: free?.[index] ?? '' })
    waiting = []
    return free !== null
  }
  for (const [index, record] of records.entries()) {
    if (!kept.has(index)) waiting.push(record)
    else {
      if (waiting.length && !place(record.sort_index)) return allKeys(records)
      last = record.sort_index
    }
  }
  return !waiting.length || place(undefined) ? keys : allKeys(records)
}

const allKeys = (records: readonly Ordered[]): NewKey[] => {
  const keys = fractionalKeysAfter(null, records.length)
  return records.map(({ id }, index) => ({ id, sort_index: keys[index] ?? '' }))
}
