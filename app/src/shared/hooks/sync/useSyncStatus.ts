import { useSyncExternalStore } from 'react'
import { SYNC_EVENTS, type SyncStatus, syncEngine, syncEngineState } from '@/data/sync'

const subscribe = (listener: () => void) => syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, listener)

/** How sync goes, for whatever shows it. */
export function useSyncStatus() {
  const status: SyncStatus = useSyncExternalStore(subscribe, syncEngine.getStatus)
  const pendingCount = useSyncExternalStore(subscribe, () => syncEngineState.pendingCount)
  const lastSyncError = useSyncExternalStore(subscribe, () => syncEngineState.lastSyncError)
  const lockedCount = useSyncExternalStore(subscribe, () => syncEngineState.lockedCount)
  const unreadableCount = useSyncExternalStore(subscribe, () => syncEngineState.unreadableCount)
  const refusedFiles = useSyncExternalStore(subscribe, () => syncEngineState.refusedFiles)
  const syncProgress = useSyncExternalStore(subscribe, syncEngine.getProgress)
  return { status, pendingCount, syncProgress, lastSyncError, lockedCount, unreadableCount, refusedFiles }
}
