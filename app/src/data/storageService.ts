import { readStoredState, removePrimaryRecord } from '@/data/persistence'
import { reportError } from '@/shared/services/logger'
import type { AppState } from '@/types'
import { createEmptyState } from './createEmptyState'
import { createStateKeeper, type SaveStatus, type StorageEvent } from './storage-service/stateKeeper'
import { createWriteQueue } from './storage-service/writeQueue'

export type { StorageEvent } from './storage-service/stateKeeper'

export type StateSource = 'device'

export interface LoadResult {
  state: AppState
  /** Where the state came from; null when there was none and the empty state is the answer. */
  source: StateSource | null
  warnings: string[]
}

export interface StorageService {
  loadState(): Promise<LoadResult>
  /** Saves what changed 700 ms after the last call, and at the latest 5 s after the first unsaved one. */
  scheduleAutosave(state: AppState): void
  /** Settles once the state is written; rejects when it could not be. */
  saveNow(state: AppState): Promise<void>
  subscribe(listener: (event: StorageEvent) => void): () => void
  getStatus(): SaveStatus
  dispose(): void
}

/** The one facade through which the application loads and saves its state. */
export function createStorageService(): StorageService {
  const listeners = new Set<(event: StorageEvent) => void>()
  const queue = createWriteQueue()
  const keeper = createStateKeeper({
    queue,
    emit(event) {
      for (const listener of [...listeners]) {
        try {
          listener(event)
        } catch (error) {
          reportError({ message: 'A storage listener failed', error, source: 'storageService.emit' })
        }
      }
    },
  })

  const flush = () => keeper.flush()
  const flushWhenHidden = () => {
    if (document.visibilityState === 'hidden') flush()
  }
  if (typeof document !== 'undefined') {
    window.addEventListener('pagehide', flush)
    document.addEventListener('visibilitychange', flushWhenHidden)
  }

  async function loadState(): Promise<LoadResult> {
    const found = await readStoredState()
    const state = { ...createEmptyState(), ...found?.state }
    // Data in an older layout counts as not stored, so that the first save writes all of it anew.
    keeper.start(found?.layout === 'records' ? found.state : {}, found?.revision ?? null)
    if (found && found.layout !== 'records') keeper.scheduleAutosave(state)
    if (found?.hasLeftover && found.layout === 'records') removePrimaryRecord().catch(() => {}) // next start tries again
    return { state, source: found ? 'device' : null, warnings: [] }
  }

  return {
    loadState,
    scheduleAutosave: keeper.scheduleAutosave,
    saveNow: keeper.saveNow,
    subscribe(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    getStatus: keeper.getStatus,
    dispose() {
      keeper.flush()
      keeper.dispose()
      listeners.clear()
      if (typeof document === 'undefined') return
      window.removeEventListener('pagehide', flush)
      document.removeEventListener('visibilitychange', flushWhenHidden)
    },
  }
}
