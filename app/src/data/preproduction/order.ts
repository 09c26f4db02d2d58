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

/** By key, then by id: two devices that added something offline show the same order. */
export function byPlace(a: Ordered, b: Ordered): number {
  const [one, other] = keyOf(a) === keyOf(b) ? [a.id, b.id] : [keyOf(a), keyOf(b)]
  return one < other ? -1 : one > other ? 1 : 0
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
