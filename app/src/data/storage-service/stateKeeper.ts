import {
  applyStateChanges,
  compareStates,
  readChanges,
  type StateChange,
  writeStateChanges,
} from '@/data/persistence'
import { reportError, reportWarn } from '@/shared/services/logger'
import type { AppState } from '@/types'
import { autosaveDelayMs, autosaveLimitMs, isFactoryResetRunning, longestRetryMs } from './constants'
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
}

const nameOf = (change: { key: string; id?: string }) =>
  change.id ? `${change.key}/${change.id}` : change.key
const idOf = (change: StateChange) => (change.kind === 'record' ? change.id : undefined)

/**
 * Keeps the main database in step with the state in memory. It knows the state as the database holds it, so a
 * save writes what differs; nothing is written before that state has been read.
 */
export function createStateKeeper({ queue, emit }: StateKeeperOptions) {
  let stored: Partial<AppState> | null = null
  let latest: AppState | null = null
  let changedAt = 0
  let unsavedSince = 0
  let failures = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let status: SaveStatus = { isPending: false, lastSavedAt: null, failure: null }

  let loadedRevision = 0
  /** The save on which this tab's version of a record builds, and the last save that it made of it. */
  const builtOn = new Map<string, number>()
  const ownSaves = new Map<string, number>()
  const channel = openTabChannel((notice) => {
    queue(() => takeIn(notice)).catch((error: unknown) =>
      reportError({
        message: 'Changes of another tab could not be read',
        error,
        source: 'storageService.takeIn',
      }),
    )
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

  /** Takes the state as it was read. Only from now on can anything be saved. */
  function start(state: Partial<AppState>, revision: number | null) {
    stored = state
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
    const changes = compareStates(stored, target)
    if (changes.length) finish(await writeStateChanges(changes, { revision: changedAt }), changedAt)
    settle(target)
  }

  function finish(written: readonly StateChange[], revision: number) {
    stored = applyStateChanges(stored ?? {}, written)
    channel.post({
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
  function flush() {
    const target = latest
    if (!target || !stored || isFactoryResetRunning()) return
    clearTimeout(timer)
    const revision = changedAt
    const changes = compareStates(stored, target)
    if (!changes.length) return settle(target)
    writeStateChanges(changes, { revision, urgent: true }).then((written) => {
      finish(written, revision)
      settle(target)
    }, fail)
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
      if (latest) latest = applyStateChanges(latest, taken)
      emit({ type: 'received', update: (state) => applyStateChanges(state, taken) })
    }
    if (replaced.length) emit({ type: 'replaced', records: replaced })
  }

  return {
    start,
    scheduleAutosave,
    saveNow,
    flush,
    getStatus: () => status,
    getStored: () => stored,
    dispose() {
      clearTimeout(timer)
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
