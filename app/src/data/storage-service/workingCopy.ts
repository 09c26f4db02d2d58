import { type Change, type Changes, changesOfList, combine, takeDown, toMemory } from '@/data/changes'
import {
  applyStateChanges,
  compareStates,
  type LeavingEdit,
  type StateChange,
  storedValue,
} from '@/data/persistence'
import { isLongList, recordKinds } from '@/data/records'
import { isEqual } from '@/shared/utils/difference'
import type { AppState, EntityRecord } from '@/types'
import { ofState, toStored } from './editsToStore'
import { contentOf, mergeSaves, type Outcome, type Settle, withContent } from './mergeSaves'
import { nameOf, recordKey } from './tabChannel'

/** What one save writes. */
export interface Batch {
  target: AppState
  changes: readonly StateChange[]
  /** Puts the same changes on top of what the database holds by now. */
  mergeWith: (found: readonly StateChange[]) => Outcome[]
}

const placeOf = ({ key, id }: Change) =>
  recordKinds.get(key)?.shape === 'list' ? recordKey({ key, id }) : key

const byPlace = (edits: Changes) => new Map(edits.map((edit) => [placeOf(edit), edit]))

const editAt = (edits: ReadonlyMap<string, Change>, change: StateChange) =>
  change.kind === 'order' ? undefined : edits.get(recordKey(nameOf(change)))

/** A change in the present shape: another tab may be of an older version. */
export function inShape(change: StateChange): StateChange {
  const read = recordKinds.get(change.key)?.read as ((value: unknown) => unknown) | undefined
  return change.kind === 'order' || !read || !change.value ? change : withContent(change, read(change.value))
}

/** The state as the database holds it, and as this page has edited it since. */
export function createWorkingCopy(settle?: Settle) {
  let stored: Partial<AppState> | null = null
  /** The state as it was loaded, until its first save: what a migration changed is no edit of this tab. */
  let loaded: AppState | null = null
  /** The newest state, while it holds anything that is not saved. */
  let latest: AppState | null = null
  /** What was edited since the last save. */
  let edits: Change[] = []
  /** What the save under way writes, and the state with it. */
  let sent: Change[] = []
  let sentState: AppState | null = null
  /** Something else has changed too, and nobody said what: the next save has to compare. */
  let isUnlisted = false
  let wasUnlisted = false

  const getBase = (): Partial<AppState> => loaded ?? stored ?? {}

  /** The edits say where to look. Only without them all lists are compared. */
  function differenceTo(target: AppState): readonly StateChange[] {
    if (!wasUnlisted) return toStored(sent, target)
    const ofLongLists = sent.filter(({ key }) => isLongList(key))
    return [...compareStates(stored ?? {}, target), ...toStored(ofLongLists, target)]
  }

  /** Takes the edits for a save. */
  function takeBatch(): Batch | null {
    if (!latest || !stored) return null
    sent = combine([], edits)
    sentState = latest
    edits = []
    wasUnlisted = isUnlisted
    isUnlisted = false
    const changes = differenceTo(latest)
    const mergeWith: Batch['mergeWith'] = (found) => {
      const own = byPlace(sent)
      const base = getBase()
      return mergeSaves(
        changes.map((mine, index) => {
          const isLong = isLongList(mine.key)
          const common = isLong ? editAt(own, mine)?.before : storedValue(base, mine)
          const known = isLong ? common : storedValue(stored ?? {}, mine)
          const there = found[index] as StateChange
          const isUntouched = isEqual(contentOf(there), known)
          return { common, mine, theirs: isUntouched ? withContent(mine, common) : inShape(there) }
        }),
        settle,
      )
    }
    return { target: latest, changes, mergeWith }
  }

  /** What reading changes in a record is no edit, whichever side has read it: a removal would seem to meet one. */
  function commonOf(change: StateChange, base: Partial<AppState>): unknown {
    const known = storedValue(base, change)
    const isUnedited = isEqual(known, storedValue(latest ?? base, change))
    return isUnedited ? known : contentOf(inShape(withContent(change, known)))
  }

  /**
   * Brings what others have saved into the newest state, and into what waits to be saved. `built`: what this page had
   * there before, unless that is what it knows as stored.
   */
  function bringIn(changes: readonly StateChange[], built?: readonly StateChange[]): Outcome[] {
    const own = byPlace(combine([], edits))
    const base = getBase()
    const outcomes = mergeSaves(
      changes.map((change, index) => {
        const edit = editAt(own, change)
        const known = built?.[index]
        const common = known
          ? contentOf(known)
          : isLongList(change.key)
            ? edit
              ? edit.before
              : contentOf(change)
            : commonOf(change, base)
        const mine = isLongList(change.key)
          ? edit
            ? edit.after
            : common
          : storedValue(latest ?? base, change)
        return { common, mine: withContent(change, mine), theirs: change }
      }),
      settle,
    )
    outcomes.forEach(({ change }, index) => {
      const edit = editAt(own, change)
      if (!edit) return
      const [before, after] = [contentOf(changes[index] as StateChange), contentOf(change)] as (
        | object
        | undefined
      )[]
      own.set(placeOf(edit), { ...edit, before, after })
    })
    edits = [...own.values()].filter(({ before, after }) => before !== after)
    if (latest) latest = applyStateChanges(latest, ofState(outcomes.map(({ change }) => change)))
    return outcomes
  }

  /** Edits of a page that is gone, on top of what stands there by now: its last save first, which may be missing. */
  function mergeLeft(left: readonly LeavingEdit[], there: readonly StateChange[]): readonly StateChange[] {
    const steps = [
      left.map(({ change, before, sent = before }) => ({
        common: before,
        mine: withContent(change, sent ?? undefined),
      })),
      left.map(({ change, before, sent = before }) => ({ common: sent ?? undefined, mine: change })),
    ]
    return steps.reduce<readonly StateChange[]>(
      (found, step) =>
        mergeSaves(
          step.map((edit, index) => ({ ...edit, theirs: found[index] as StateChange })),
          settle,
        ).map(({ change }) => change),
      there,
    )
  }

  /** What leads from a state to the newest one; `changes` are those of long lists. */
  function editsSince(state: Partial<AppState>, target: AppState, changes: Changes): LeavingEdit[] {
    const ofLongLists = combine([], changes).filter(({ key }) => isLongList(key))
    return [
      ...compareStates(state, target).map((change) => ({ change, before: storedValue(state, change) })),
      ...toStored(ofLongLists, target).map((change, index) => ({
        change,
        before: ofLongLists[index]?.before,
      })),
    ]
  }

  function noteStored(changes: readonly StateChange[]) {
    stored = applyStateChanges(stored ?? {}, ofState(changes))
    if (loaded) loaded = applyStateChanges(loaded, ofState(changes))
  }

  return {
    start(state: AppState, found: Partial<AppState>) {
      const memory = toMemory(state)
      stored = toMemory(found as AppState).state
      loaded = memory.state
      // Long lists came from a backup or were migrated: the database gets what differs there.
      edits = Object.entries(memory.longLists).flatMap(([key, list]) =>
        changesOfList(key, (found[key] ?? []) as EntityRecord[], takeDown(list)),
      )
      if (edits.length) latest = loaded
      isUnlisted = !Object.keys(found).length // the first save writes all, its version included
    },
    /** The database has turned out to hold something else, or nothing: the next save compares everything. */
    startOver(found: Partial<AppState>, merge: (state: AppState) => AppState = (state) => state) {
      latest = merge(latest ?? (stored as AppState))
      stored = found
      loaded = null
      isUnlisted = true
    },
    note(state: AppState, changes?: Changes) {
      latest = state
      if (changes) edits.push(...changes)
      else isUnlisted = true
    },
    /** The stored records of a long list, with what this page has edited in them. */
    withEdits(key: string, records: readonly EntityRecord[]): readonly EntityRecord[] {
      const own = combine(sent, edits).filter((edit) => edit.key === key)
      if (!own.length) return records
      return applyStateChanges({ [key]: records }, toStored(own, {}))[key] as readonly EntityRecord[]
    },
    /** Edits of long lists that no save has written. */
    getUnsavedLong: (): readonly StateChange[] =>
      toStored(
        combine(sent, edits).filter(({ key }) => isLongList(key)),
        {},
      ),
    getStored: () => stored,
    getLatest: () => latest,
    getState: () => latest ?? (getBase() as AppState),
    takeBatch,
    /**
     * The batch was written in this form, but for what was refused: the next save tries that again. Answers whether
     * nothing has been edited since it was taken.
     */
    settle(target: AppState, written: readonly StateChange[], refused: readonly StateChange[]): boolean {
      const base = stored ?? {}
      const waiting = refused.flatMap((change): Change[] =>
        change.kind === 'order'
          ? []
          : [
              {
                key: change.key,
                id: change.kind === 'record' ? change.id : (recordKinds.get(change.key)?.shape ?? ''),
                before: storedValue(base, change) as object | undefined,
                after: change.value as object | undefined,
              },
            ],
      )
      noteStored(written.filter((change) => !refused.includes(change)))
      sent = []
      sentState = null
      loaded = null
      const isAll = latest === target && !edits.length && !isUnlisted
      if (isAll) latest = null
      edits.unshift(...waiting)
      return isAll
    },
    /** The batch could not be written. */
    giveBack() {
      edits = [...sent, ...edits]
      sent = []
      sentState = null
      isUnlisted ||= wasUnlisted
    },
    bringIn,
    mergeLeft,
    noteStored,
    /** Every edit that is not in the database, with what this page knows to stand there. */
    getUnsaved(complete: (state: AppState) => AppState): LeavingEdit[] {
      const base = getBase()
      const newest = latest ?? (base as AppState)
      const target = complete(newest)
      if (target !== newest) {
        latest = target
        isUnlisted = true
      }
      const unsaved = new Map(
        editsSince(base, target, [...sent, ...edits]).map((edit) => [recordKey(nameOf(edit.change)), edit]),
      )
      // The save under way may still reach the database: what was edited since follows on that, also where it is as before.
      for (const { change, before } of sentState ? editsSince(sentState, target, edits) : []) {
        const place = recordKey(nameOf(change))
        const known = unsaved.get(place)
        if (!known || known.before !== before)
          unsaved.set(place, { change, before: contentOf(change), ...known, sent: before ?? null })
      }
      return [...unsaved.values()]
    },
    /** Makes edits of a page that is gone edits of this one. Answers what changes by them. */
    takeOver(left: readonly LeavingEdit[]): readonly StateChange[] {
      const base = (latest ?? getBase()) as AppState
      const there = left.map(({ change, before }) =>
        withContent(change, isLongList(change.key) ? before : storedValue(base, change)),
      )
      const changes = mergeLeft(left, there)
      for (const [index, change] of changes.entries()) {
        if (change.kind === 'record' && isLongList(change.key)) {
          edits.push({
            key: change.key,
            id: change.id,
            before: left[index]?.before as object | undefined,
            after: change.value,
          })
        }
      }
      latest = applyStateChanges(base, ofState(changes))
      isUnlisted = true
      return changes
    },
  }
}
