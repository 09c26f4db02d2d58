import {
  applyStateChanges,
  compareStates,
  type ReadRecord,
  readChanges,
  type StateChange,
  writeStateChanges,
} from '@/data/persistence'
import { reportError, reportWarn } from '@/shared/services/logger'
import type { AppState } from '@/types'
import { autosaveDelayMs, autosaveLimitMs, isFactoryResetRunning, longestRetryMs } from './constants'
import { writeLegacyBackups } from './legacyStorage'
import { type PendingDirty, withPendingDirty } from './pendingDirty'
import { guardChanges, needsStoredRecord } from './saveGuards'
import { openTabChannel, type SaveNotice } from './tabChannel'

export type SaveFailure = 'full' | 'unavailable'

export interface SaveStatus {
  /** Something that the user entered is not written yet. */
  isPending: boolean
  lastSavedAt: number | null
  /** Why the last save failed; it is tried again until it succeeds. */
  failure: SaveFailure | null
}

export interface RecordName {
  /** The record's list in the state, as in "projects", or the key of a single value. */
  key: string
  id?: string
}

export type StorageEvent =
  | { type: 'status'; status: SaveStatus }
  /** Another tab saved records, or a guard brought some back: take them into the state in memory. */
  | { type: 'received'; update: (state: AppState) => AppState }
  /** Edits of this tab that a later save of another tab has replaced. */
  | { type: 'replaced'; records: readonly RecordName[] }

interface StateKeeperOptions {
  queue: <T>(task: () => Promise<T>) => Promise<T>
  emit: (event: StorageEvent) => void
  /** Another tab wipes the device. */
  onReset?: () => void
  /** What sync still has to send; read when the page goes away. */
  pendingDirty?: () => PendingDirty
}

const nameOf = (change: { key: string; id?: string }) =>
  change.id ? `${change.key}/${change.id}` : change.key
const idOf = (change: StateChange) => (change.kind === 'record' ? change.id : undefined)

/**
 * Keeps the main database in step with the state in memory. It knows the state as the database holds it, so a
 * save writes what differs; nothing is written before that state has been read.
 */
export function createStateKeeper({ queue, emit, onReset, pendingDirty }: StateKeeperOptions) {
  let stored: Partial<AppState> | null = null
  let latest: AppState | null = null
  let changedAt = 0
  let unsavedSince = 0
  let failures = 0
  let isDisposed = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let status: SaveStatus = { isPending: false, lastSavedAt: null, failure: null }

  let prepare: (() => Promise<unknown>) | null = null
  let loadedRevision = 0
  /** The save on which this tab's version of a record builds, and the last save that it made of it. */
  const builtOn = new Map<string, number>()
  const ownSaves = new Map<string, number>()
  const channel = openTabChannel({
    onSaved: (notice) => {
      queue(() => takeIn(notice)).catch((error: unknown) =>
        reportError({
          message: 'Changes of another tab could not be read',
          error,
          source: 'storageService.takeIn',
        }),
      )
    },
    onReset: onReset ?? (() => {}),
  })

  function setStatus(next: Partial<SaveStatus>) {
    const changed = { ...status, ...next }
    if (
      changed.isPending === status.isPending &&
      changed.failure === status.failure &&
      changed.lastSavedAt === status.lastSavedAt
    )
      return
    status = changed
    emit({ type: 'status', status })
  }

  /**
   * Takes the state as it was read. Only from now on can anything be saved; `beforeFirstSave` has to succeed
   * before that.
   */
  function start(
    state: Partial<AppState>,
    revision: number | null,
    beforeFirstSave?: () => Promise<unknown>,
  ) {
    stored = state
    prepare = beforeFirstSave ?? null
    loadedRevision = revision ?? 0
    setStatus({ lastSavedAt: revision })
  }

  function note(state: AppState): boolean {
    if (isFactoryResetRunning()) return false
    if (!stored) {
      reportWarn({
        message: 'A save was asked for before the data was loaded',
        source: 'storageService.scheduleAutosave',
      })
      return false
    }
    latest = state
    changedAt = Date.now()
    unsavedSince ||= changedAt
    setStatus({ isPending: true })
    return true
  }

  function scheduleAutosave(state: AppState) {
    if (!note(state)) return
    arm(Math.min(autosaveDelayMs, Math.max(0, unsavedSince + autosaveLimitMs - changedAt)))
  }

  function arm(delay: number) {
    clearTimeout(timer)
    if (isDisposed) return
    timer = setTimeout(() => {
      queue(write).catch(() => {}) // reported, and shown through the status
    }, delay)
  }

  async function saveNow(state: AppState): Promise<void> {
    if (!note(state)) throw new Error('Nothing can be saved now')
    clearTimeout(timer)
    await queue(write)
  }

  /** Writes what differs from the database. Always the newest state, so that a repeated save repairs itself. */
  async function write(): Promise<void> {
    if (!latest || !stored || isFactoryResetRunning()) return
    clearTimeout(timer)
    try {
      await writeOnce().catch(writeOnce)
    } catch (error) {
      fail(error)
      throw error
    }
  }

  async function writeOnce() {
    const target = latest
    if (!target || !stored) return
    await prepare?.()
    prepare = null
    await writeDifference(target, changedAt, 'autosave')
    settle(target)
  }

  async function writeDifference(target: Partial<AppState>, revision: number, reason: string) {
    const changes = compareStates(stored ?? {}, target)
    if (!changes.length) return
    const guard = (touched: readonly StateChange[], read: ReadRecord) => guardChanges(touched, reason, read)
    const written = await writeStateChanges(changes, { revision, guard })
    finish(written, revision)
    const corrected = written.filter((change) => !changes.includes(change))
    if (corrected.length) handOver(corrected)
  }

  /** Brings changes that did not start here into the state in memory, and into what waits to be saved. */
  function handOver(changes: readonly StateChange[]) {
    if (latest) latest = applyStateChanges(latest, changes)
    emit({ type: 'received', update: (state) => applyStateChanges(state, changes) })
  }

  /** Saves a whole other state; keys that it lacks are removed. When that fails, everything is as before. */
  function replace(state: AppState, reason: string): Promise<void> {
    return queue(async () => {
      await write()
      const removed = Object.fromEntries(Object.keys(stored ?? {}).map((key) => [key, undefined]))
      await writeDifference({ ...removed, ...state }, Date.now(), reason)
    })
  }

  function finish(written: readonly StateChange[], revision: number) {
    stored = applyStateChanges(stored ?? {}, written)
    channel.postSaved({
      revision,
      records: written.map((change) => {
        const name = { kind: change.kind, key: change.key, id: idOf(change) }
        return { ...name, base: builtOn.get(nameOf(name)) ?? loadedRevision }
      }),
    })
    for (const change of written) {
      const name = nameOf({ key: change.key, id: idOf(change) })
      builtOn.set(name, revision)
      if (change.kind !== 'order') ownSaves.set(name, revision)
    }
    setStatus({ lastSavedAt: Date.now() })
  }

  function settle(target: AppState) {
    writeLegacyBackups(target)
    failures = 0
    if (latest === target) {
      latest = null
      unsavedSince = 0
    } else {
      unsavedSince = changedAt
    }
    setStatus({ isPending: latest !== null, failure: null })
  }

  function fail(error: unknown) {
    failures += 1
    const isFull = (error as Error | null)?.name === 'QuotaExceededError'
    reportError({ message: 'The data could not be saved', error, source: 'storageService.save' })
    setStatus({ failure: isFull ? 'full' : 'unavailable' })
    arm(Math.min(longestRetryMs, 1000 * 2 ** failures))
  }

  /** Hands everything to the database within this call, for a page that may not run again. */
  async function flush(): Promise<void> {
    if (!stored || prepare || isFactoryResetRunning()) return
    const target = latest
    const revision = target ? changedAt : Date.now()
    const changes = compareStates(stored, withPendingDirty(target ?? stored, pendingDirty?.() ?? new Map()))
    clearTimeout(timer)
    if (!changes.length) {
      if (target) settle(target)
      return
    }
    const urgent = changes.filter((change) => !needsStoredRecord(change))
    try {
      finish(await writeStateChanges(urgent, { revision, urgent: true }), revision)
    } catch (error) {
      return fail(error)
    }
    if (target && urgent.length === changes.length) settle(target)
    // The removals that have to be looked at first, if the page still lives. A failure is reported there.
    else if (target) await queue(write).catch(() => {})
  }

  /** Reads what another tab has saved. A record with edits of this tab stays: its save comes later and wins. */
  async function takeIn({ revision, records }: SaveNotice) {
    if (!stored) return
    const read = await readChanges(records)
    const edited = new Set(
      latest
        ? compareStates(stored, latest).map((change) => nameOf({ key: change.key, id: idOf(change) }))
        : [],
    )
    const before = stored
    const taken: StateChange[] = []
    const replaced: RecordName[] = []
    read.forEach((change, index) => {
      const name = { key: change.key, id: idOf(change) }
      const ownSave = ownSaves.get(nameOf(name))
      if (ownSave !== undefined && ownSave > (records[index]?.base ?? 0) && differs(before, change))
        replaced.push(name)
      if (edited.has(nameOf(name))) return
      taken.push(change)
      builtOn.set(nameOf(name), revision)
      ownSaves.delete(nameOf(name))
    })
    if (taken.length) {
      stored = applyStateChanges(stored, taken)
      handOver(taken)
    }
    if (replaced.length) emit({ type: 'replaced', records: replaced })
  }

  return {
    start,
    scheduleAutosave,
    saveNow,
    replace,
    flush,
    /** Writes what waits, if anything does. */
    settleAll: () => queue(write),
    announceReset: channel.postReset,
    getStatus: () => status,
    getStored: () => stored,
    getLatest: () => latest,
    /** Writes what waits, and then saves and hears no more. */
    async dispose() {
      isDisposed = true
      clearTimeout(timer)
      await flush()
      channel.close()
    },
  }
}

function differs(state: Partial<AppState>, change: StateChange): boolean {
  if (change.kind === 'order') return false
  const value = state[change.key]
  const own =
    change.kind === 'record' && Array.isArray(value)
      ? value.find((record: { id?: string }) => record.id === change.id)
      : value
  return JSON.stringify(own) !== JSON.stringify(change.value)
}
