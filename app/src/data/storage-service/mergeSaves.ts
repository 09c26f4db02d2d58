import { type AfterMerge, type Collision, mergeVersions, uniteVersions } from '@/data/changes'
import type { StateChange } from '@/data/persistence'
import type { RecordKind } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { type CommonVersion, commonVersions } from '@/data/records/syncMarks'
import { entityKey } from '@/data/sync'
import { isEqual } from '@/shared/utils/difference'
import { isRecord } from '@/shared/utils/plain'
import { isRow } from '@/shared/utils/rows'

/** What stands in one place, here and in the database, since both had `common` there. */
interface Meeting {
  common: unknown
  mine: StateChange
  theirs: StateChange
}

export interface Outcome {
  change: StateChange
  /** The side whose value is gone although a person entered it. */
  loser: 'mine' | 'theirs' | null
}

export const contentOf = (change: StateChange): unknown =>
  change.kind === 'order' ? change.ids : change.value

export const withContent = (change: StateChange, value: unknown): StateChange =>
  (change.kind === 'order' ? { ...change, ids: value } : { ...change, value }) as StateChange

/** The numbers under which the server knows the records, as far as these changes say. */
function revsIn(changes: readonly StateChange[]): Map<string, number> {
  return new Map(
    changes.flatMap((change) =>
      change.kind === 'record' && change.key === commonVersions.key && change.value
        ? [[change.id, (change.value as unknown as CommonVersion).rev]]
        : [],
    ),
  )
}

function editTimeOf(key: string, record: unknown): string {
  const kind = recordKinds.get(key)
  const field = (kind?.shape === 'list' && kind.editedAt) || 'updatedAt'
  return isRecord(record) ? String(record[field] ?? '') : ''
}

/**
 * Whether my value stands where two windows changed the same one. The answer depends on the two versions alone, so both
 * windows come to the same. What rests on a newer version of the server goes first; then what was edited later.
 */
function isMineStronger(
  key: string,
  mine: unknown,
  theirs: unknown,
  revs: readonly [number, number],
): boolean {
  if (revs[0] !== revs[1]) return revs[0] > revs[1]
  const own = editTimeOf(key, mine)
  const other = editTimeOf(key, theirs)
  return own === other ? JSON.stringify(mine ?? null) > JSON.stringify(theirs ?? null) : own > other
}

const rowsOf = (ids: unknown) => ({ rows: ((ids ?? []) as string[]).map((id) => ({ id })) })

function mergeOrders(common: unknown, mine: unknown, theirs: unknown): string[] {
  const { record } = mergeVersions(undefined, {
    common: rowsOf(common),
    mine: rowsOf(mine),
    theirs: rowsOf(theirs),
  })
  return (record as ReturnType<typeof rowsOf>).rows.map(({ id }) => id)
}

/** Whether all that no longer changes in a record is as this version had it. */
const stillSays = (kind: RecordKind | undefined, version: object, record: object): boolean =>
  Object.entries({ ...version, ...record }).every(
    ([field, value]) =>
      !kind?.isLocked?.(record, field) || isEqual((version as Record<string, unknown>)[field], value),
  )

/** What follows from a whole record, such as the gear of its cameras. */
export type Settle = AfterMerge['settle']

/** Brings together what this window and others have saved since both knew the same. */
export function mergeSaves(
  meetings: readonly Meeting[],
  settle: Settle = (_key, merged) => merged,
): Outcome[] {
  const revsHere = revsIn(meetings.map(({ mine }) => mine))
  const revsThere = revsIn(meetings.map(({ theirs }) => theirs))

  return meetings.map(({ common, mine, theirs }): Outcome => {
    const own = contentOf(mine)
    const other = contentOf(theirs)
    const stands = (change: StateChange): Outcome => ({ change, loser: null })
    if (isEqual(own, common) || isEqual(own, other)) return stands(theirs)
    if (isEqual(other, common)) return stands(mine)
    if (mine.kind === 'order') return stands(withContent(mine, mergeOrders(common, own, other)))
    // An edit survives a removal.
    if (own === undefined || other === undefined) return stands(own === undefined ? theirs : mine)

    const kind = recordKinds.get(mine.key)
    const id = mine.kind === 'record' ? mine.id : (kind?.shape ?? '')
    const isVersion = mine.key === commonVersions.key
    const name = isVersion ? id : entityKey(kind?.syncsAs ?? mine.key, id)
    const revs = [revsHere.get(name) ?? 0, revsThere.get(name) ?? 0] as const
    const isStronger = isMineStronger(mine.key, own, other, revs)
    // The number and the hash of a version belong together.
    if (isVersion) return stands(isStronger ? mine : theirs)
    if (!isRecord(own) || !isRecord(other)) {
      const versions = { common: { value: common }, mine: { value: own }, theirs: { value: other } }
      const { record } = mergeVersions(undefined, versions, { isMineStronger: isStronger })
      return stands(withContent(mine, (record as { value: unknown }).value))
    }
    const versions = { common: isRecord(common) ? common : undefined, mine: own, theirs: other }
    const weaker = isStronger ? 'theirs' : 'mine'
    const answer = (record: object | undefined, loser: Outcome['loser']): Outcome => ({
      change: withContent(mine, record && settle(mine.key, record, versions)),
      loser: kind?.isAutomatic ? null : loser,
    })
    if (!isRecord(common)) {
      let isLost = false
      const united = uniteVersions(kind, own, other, isStronger, () => {
        isLost = true
      })
      return answer(united, isLost ? weaker : null)
    }
    const { record, refused, isLockedOut } = mergeVersions(kind, versions, {
      isMineStronger: isStronger,
      joinsTexts: true,
    })
    // A row that one side removed is still there. Any other value gave way to its removal.
    const isGone = ({ wanted, current }: Collision) =>
      wanted !== undefined && (current !== undefined || !(isStronger || isRow(wanted)))
    // What was closed in one window stands, whatever the other one has typed since.
    if (isLockedOut && record) return answer(record, stillSays(kind, own, record) ? 'theirs' : 'mine')
    return answer(record, refused.some(isGone) ? weaker : null)
  })
}
