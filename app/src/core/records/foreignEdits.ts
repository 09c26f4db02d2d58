import {
  type Change,
  type Collision,
  isKeptState,
  isNotedAlong,
  joinTexts,
  mapFields,
  merge,
} from '@/data/changes'
import { recordKinds } from '@/data/records'
import { readPlace } from '@/data/sync/conflicts/places'
import { type Difference, differenceOf, isEqual } from '@/shared/utils/difference'
import { isRecord } from '@/shared/utils/plain'
import { isRow } from '@/shared/utils/rows'
import { holdsValue } from '@/shared/utils/shape'
import { subscribeToChanges } from '../state/commitChanges'

interface Written {
  path: readonly string[]
  value: unknown
}

/** What other people, devices and windows have written into records that were edited here. */
const written = new Map<string, Written[]>()
const editedHere = new Set<string>()

const nameOf = (key: string, id: string) => `${key}/${id}`

function* valuesIn({ within, was, now }: Difference, path: readonly string[] = []): Generator<Written> {
  // Values that reading fills in are nobody's edit.
  const isDefault = was === undefined && now !== undefined && !holdsValue(now)
  if (!within && !isDefault) yield { path, value: now }
  for (const [key, part] of Object.entries(within ?? {})) yield* valuesIn(part, [...path, key])
}

/** Remembers what others have changed in a record that was edited here. */
export function noteForeignEdit({ key, id, before, after }: Change): void {
  const name = nameOf(key, id)
  const difference = editedHere.has(name) && before && after && differenceOf(before, after)
  if (!difference) return
  const values = [...valuesIn(difference)]
  const isOld = ({ path }: Written) => values.some((value) => isEqual(value.path, path))
  written.set(name, [...(written.get(name) ?? []).filter((one) => !isOld(one)), ...values])
}

subscribeToChanges((changes, { received }) => {
  for (const change of changes) {
    if (received) noteForeignEdit(change)
    else editedHere.add(nameOf(change.key, change.id))
  }
})

const valueIn = (value: unknown, path: readonly string[]) =>
  path.length ? readPlace(value as object, path) : value

/** Kept states, such as versions, are never edited: whoever has written into one, or dated it, has made it. */
function isKeptByOthers(current: unknown, path: readonly string[]): boolean {
  if (path.some(isKeptState)) return true
  const holder = path.at(-1) === 'createdAt' && valueIn(current, path.slice(0, -1))
  return isRecord(holder) && Object.keys(holder).some(isKeptState)
}

/** Whether a value, or something in it, is still as somebody else has written it. */
function isForeign(key: string, id: string, at: readonly string[], current: unknown): boolean {
  return (written.get(nameOf(key, id)) ?? []).some(({ path, value }) => {
    const isInside = at.every((field, index) => path[index] === field)
    if (isInside && isKeptByOthers(current, path.slice(at.length))) return true
    if (isInside && path.length > at.length && isNotedAlong(recordKinds.get(key), path)) return false
    if (isInside) return isEqual(valueIn(current, path.slice(at.length)), value)
    return (
      path.every((field, index) => at[index] === field) &&
      isEqual(valueIn(value, at.slice(path.length)), current)
    )
  })
}

/** A part that is new, as it was before anything was entered in its lists. */
function withoutEntries(part: unknown): unknown {
  if (Array.isArray(part)) return part.length ? [] : part
  return isRecord(part) && !isRow(part) ? mapFields(part, withoutEntries) : part
}

/**
 * Settles what an undo finds changed: what others have written since stays, and `onKept` hears of it. What this page
 * itself has changed on the way, as when one field follows another, goes back with its cause.
 */
export const keepForeign = (key: string, id: string, onKept: (collision: Collision) => void) =>
  function settle(collision: Collision): unknown {
    const { path, was, wanted, current } = collision
    if (!isForeign(key, id, path, current)) return wanted
    // Others have begun the same lists: the own entries go, and theirs stay.
    const entries = wanted === undefined && differenceOf(was, withoutEntries(was))
    if (entries)
      return merge(current, entries, (inner) => settle({ ...inner, path: [...path, ...inner.path] }))
    const joined = joinTexts(collision)
    if (!joined && !isNotedAlong(recordKinds.get(key), path)) onKept(collision)
    return joined ?? current
  }
