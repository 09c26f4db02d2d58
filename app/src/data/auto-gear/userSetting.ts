import { createStore, type StoreApi } from 'zustand/vanilla'
import { getAppSetting, putAppSetting } from '@/data/storage'
import { SYNC_EVENTS, syncEngine } from '@/data/sync'
import { reportWarn } from '@/shared/services/logger'
import { appStorage, getSetting } from '@/shared/services/settings'
import { ownValue } from '@/shared/utils/plain'

export interface UserSettingState<T> {
  value: T
  /** Before the saved value is there, a change would replace it. */
  isLoaded: boolean
}

interface UserSettingOptions<T> {
  /** The record in the app settings, the older local copy and the kind of record that syncs. */
  id: string
  /** The field that carries the value when it syncs. */
  field: string
  initial: T
  /** Answers nothing for what can't be used. */
  read: (stored: unknown) => T | undefined
  writeWarning: { message: string; source: string }
  loadWarning: { message: string; source: string }
}

export interface UserSetting<T> {
  store: StoreApi<UserSettingState<T>>
  get: () => T
  /** Counts at once; the device's storage and other devices follow. */
  write: (value: T) => { ok: true; error: null }
  hydrate: () => Promise<T>
  /** The same, once per session; from then on it follows other tabs and devices. */
  ensureLoaded: () => Promise<T>
}

/** A value that exists once per user, kept in memory for screens. */
export function createUserSetting<T>(options: UserSettingOptions<T>): UserSetting<T> {
  const { id, field, initial, read, writeWarning, loadWarning } = options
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
      return
    }
    appStorage.remove(id)
    if (write === writes) isSaved = true
  }

  async function hydrate(): Promise<T> {
    const writesBefore = writes
    try {
      const saved = read(await getAppSetting(id))
      const older = saved === undefined ? read(getSetting<unknown>(id, null)) : undefined
      const isOvertaken = writes !== writesBefore || !isSaved
      if (isOvertaken) store.setState({ isLoaded: true })
      else store.setState({ value: saved ?? older ?? initial, isLoaded: true })
      if (older !== undefined && !isOvertaken) await save(older)
    } catch (error) {
      reportWarn({ ...loadWarning, error })
      store.setState({ isLoaded: true })
    }
    return get()
  }

  return {
    store,
    get,
    hydrate,
    write(value) {
      store.setState({ value, isLoaded: true })
      save(value).catch((error) => reportWarn({ ...writeWarning, error }))
      syncEngine.enqueueChange(id, 'global', { [field]: value }).catch(() => {}) // Sync sends the next change.
      return { ok: true, error: null }
    },
    ensureLoaded() {
      if (!loading) {
        loading = hydrate()
        document.addEventListener('visibilitychange', () => {
          if (document.visibilityState === 'visible') void hydrate()
        })
        syncEngine.subscribe(SYNC_EVENTS.REMOTE_UPDATE, ({ detail }) => {
          if (detail?.type !== id) return
          const value = read(ownValue(detail.data, field)) ?? initial
          store.setState({ value, isLoaded: true })
          void save(value)
        })
      }
      return loading
    },
  }
}
