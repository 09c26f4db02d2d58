import { takeRemovalPermit } from '@/data/records/guards/removalPermits'
import { isEqual } from '@/shared/utils/difference'
import { withFields } from '@/shared/utils/shape'
import type { RecordKind } from '../recordKind'
import { recordKinds } from '../records'
import type { Changes } from './changes'

type Kind = RecordKind | undefined

/** Changes with every edit, also one of what may still change. */
export const stampOf = (kind: Kind): string => (kind?.shape === 'list' && kind.editedAt) || 'updatedAt'

const lockedFields = (kind: Kind, version: object, fields: Iterable<string>): string[] =>
  [...fields].filter((field) => field !== stampOf(kind) && kind?.isLocked?.(version, field))

/**
 * The record as it may take the place of these versions. What no longer changes in one of them stays, and that of the
 * first above all, unless another is closed further: an invoice with its number stands above one that waits for it. A
 * record that would open one of them again is refused: that version stands.
 */
export function keepLocked<T extends object>(kind: Kind, record: T, ...given: readonly T[]): T {
  if (!kind?.isLocked) return record
  const fields = new Set([record, ...given].flatMap((version) => Object.keys(version)))
  const lockedIn = (version: T) => lockedFields(kind, version, fields).length
  const versions = given.length > 1 ? given.toSorted((one, other) => lockedIn(other) - lockedIn(one)) : given
  let kept = record
  for (const version of versions.toReversed()) {
    const changed = lockedFields(kind, version, fields)
      .map((field) => field as keyof T)
      .filter((field) => !isEqual(kept[field], version[field]))
    kept = withFields(kept, Object.fromEntries(changed.map((field) => [field, version[field]])) as Partial<T>)
  }
  const isOpened = (version: T) => {
    const locked = lockedFields(kind, version, fields)
    return lockedFields(kind, kept, locked).length < locked.length
  }
  return versions.find(isOpened) ?? kept
}

/** Whether something of a record no longer changes. */
export const isClosedRecord = (kind: Kind, version: object): boolean =>
  lockedFields(kind, version, Object.keys(version)).length > 0

/** Whether the record was opened again on purpose since `common`, and none of the versions was closed for good meanwhile. */
export function isReopened(kind: Kind, record: object, common: object, versions: readonly object[]): boolean {
  const mayReopen = (version: object) => !!kind?.mayReopen?.(version, record)
  return (
    mayReopen(common) && versions.every((version) => !isClosedRecord(kind, version) || mayReopen(version))
  )
}

/** Somebody tried to edit or remove what no longer changes. */
export class ClosedRecordError extends Error {}

interface LockOptions {
  /** Leaves out what is not allowed, where it fails otherwise: for undo and imports. */
  skipLocked?: boolean | undefined
  /** Keeps closed what an edit may otherwise open again. */
  keepsClosed?: boolean | undefined
}

/**
 * What may happen of these changes. An edit of a field that no longer changes fails, as does the removal of such a
 * record without a permit.
 */
export function heedLocks(changes: Changes, { skipLocked, keepsClosed }: LockOptions = {}): Changes {
  return changes.flatMap((change) => {
    const { key, id, before, after } = change
    const kind = recordKinds.get(key)
    if (!kind?.isLocked || !before) return change
    if (after && !keepsClosed && isReopened(kind, after, before, [before])) return change
    const isAskedAgain = kind.shape === 'list' && kind.guard?.concerns === 'removals'
    const mayGo = !after && (!isClosedRecord(kind, before) || takeRemovalPermit(key, id, isAskedAgain))
    const kept = after ? keepLocked(kind, after, before) : mayGo ? undefined : before
    if (kept === after) return change
    if (!skipLocked) throw new ClosedRecordError(`${key}/${id} is closed and no longer changes`)
    const stamp = stampOf(kind)
    const isSame = isEqual({ ...kept, [stamp]: null }, { ...before, [stamp]: null })
    return isSame ? [] : { ...change, after: kept }
  })
}
