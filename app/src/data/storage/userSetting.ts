import { createStore, type StoreApi } from 'zustand/vanilla'
import type { SeparateRecord } from '@/data/recordKind'
import { syncEngine } from '@/data/sync'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { reportWarn } from '@/shared/services/logger'
import { openBroadcastChannel } from '@/shared/services/openBroadcastChannel'
import { appStorage, getSetting } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'
import { getAppSetting, putAppSetting } from './appSettingsDb'

export interface UserSettingState<T> {
  value: T
  /** Whether the saved value is there: before that, a change would replace it. */
  isLoaded: boolean
}

interface UserSettingOptions<T> {
  /** The kind, whose key names the record in the app settings and the older local copy too. */
  kind: SeparateRecord & { settingField: string }
  initial: T
  /** Answers nothing for what can't be used. */
  read: (stored: unknown) => T | undefined
  writeWarning: { message: string; source: string }
  loadWarning: { message: string; source: string }
}

export interface UserSetting<T> {
  store: StoreApi<UserSettingState<T>>
  get: () => T
  /** Sets a value, which counts at once; the device's storage and other devices follow. */
  write: (value: T) => { ok: true; error: null }
  /** Writes what follows from the saved value, after loading it where that is still to come. */
  update: (change: (value: T) => T) => void
  hydrate: () => Promise<T>
  /** Loads the value once per session; from then on it follows other tabs and devices. */
  ensureLoaded: () => Promise<T>
}

/** A full disk may have room again by then. */
const retryAfterMs = 30_000

interface Screen {
  read: () => unknown
  show: (stored: unknown) => void
}

const screens = new Map<string, Screen>()

let channel: BroadcastChannel | null = null
function openChannel(): BroadcastChannel | null {
  channel ??= openBroadcastChannel(storageNames.settingsChannel)
  return channel
}

/** Lets the other tabs read a setting again. Each is stored as a whole, so a tab that missed it would undo it. */
export const announceSetting = (id: string): void => openChannel()?.postMessage(id)

/** Calls back with the id of each setting that another tab has written. */
export function subscribeToOtherTabs(listener: (id: string) => void): () => void {
  const hear = ({ data }: MessageEvent<string>) => listener(data)
  openChannel()?.addEventListener('message', hear)
  return () => channel?.removeEventListener('message', hear)
}

const keepers = new Set<() => Promise<void>>()

/** Stores what this page knows of every setting again. */
export const storeSettingsAgain = (): Promise<unknown> => Promise.all([...keepers].map((keep) => keep()))

/** Shows a value that was stored by other means than the setting itself. */
export const showStoredSetting = (id: string, stored: unknown): void => screens.get(id)?.show(stored)

/** What a person sees and may not be stored yet; undefined while that is the standard. */
export const readShownSetting = (id: string): unknown => screens.get(id)?.read()

/** A value that exists once per user, kept in memory for screens. */
export function createUserSetting<T>(options: UserSettingOptions<T>): UserSetting<T> {
  const { kind, initial, read, writeWarning, loadWarning } = options
  const id = kind.key
  const store = createStore<UserSettingState<T>>(() => ({ value: initial, isLoaded: false }))
  /** Counts the writes, so that a slower load cannot put an older value over a newer one. */
  let writes = 0
  let isSaved = true
  let loading: Promise<T> | undefined

  const get = () => store.getState().value

  async function save(value: T): Promise<void> {
    const write = ++writes
    isSaved = false
    const { ok, error } = await putAppSetting(id, value)
    if (!ok) {
      reportWarn({ ...writeWarning, error })
      setTimeout(() => write === writes && void save(value), retryAfterMs)
      return
    }
    if (write === writes) isSaved = true
    announceSetting(id)
    appStorage.remove(id)
    await keyValueStore.removeItem(id).catch(() => {}) // a copy that stays is never read
  }

  async function hydrate(): Promise<T> {
    const writesBefore = writes
    try {
      const saved = read(await getAppSetting(id))
      const older = saved === undefined ? read(getSetting<unknown>(id, null)) : undefined
      const isOvertaken = writes !== writesBefore || !isSaved
      // An empty answer also means that the setting could not be read: then the known value stays.
      const isMissing = saved === undefined && older === undefined && store.getState().isLoaded
      if (isOvertaken || isMissing) store.setState({ isLoaded: true })
      else store.setState({ value: saved ?? older ?? initial, isLoaded: true })
      if (older !== undefined && !isOvertaken) await save(older)
    } catch (error) {
      reportWarn({ ...loadWarning, error })
      store.setState({ isLoaded: true })
    }
    return get()
  }

  function write(value: T): { ok: true; error: null } {
    store.setState({ value, isLoaded: true })
    save(value).catch((error) => reportWarn({ ...writeWarning, error }))
    syncEngine.enqueueChange(id, 'global').catch(() => {}) // Sync sends the next change.
    return { ok: true, error: null }
  }

  function ensureLoaded(): Promise<T> {
    if (!loading) {
      loading = hydrate()
      document.addEventListener('visibilitychange', () => {
        if (document.visibilityState === 'visible') void hydrate()
      })
      openChannel()?.addEventListener('message', ({ data }) => data === id && void hydrate())
    }
    return loading
  }

  function update(change: (value: T) => T): void {
    const apply = () => {
      const next = change(get())
      if (next !== get()) write(next)
    }
    if (store.getState().isLoaded) apply()
    else void ensureLoaded().then(apply)
  }

  keepers.add(async () => {
    if (store.getState().isLoaded && get() !== initial) await save(get())
  })
  screens.set(id, {
    read: () => (store.getState().isLoaded && get() !== initial ? get() : undefined),
    show(stored) {
      writes += 1
      isSaved = true
      store.setState({ value: read(stored) ?? initial, isLoaded: true })
    },
  })

  return { store, get, write, update, hydrate, ensureLoaded }
}
