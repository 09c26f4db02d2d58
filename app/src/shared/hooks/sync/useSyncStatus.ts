/*
 * Reads the state of the sync engine value by value, each through the same subscription. React
 * compares every snapshot with the one before by `Object.is`, so a component renders again when
 * one of these values changes, not whenever the engine reports something.
 */
import { useSyncExternalStore } from 'react'
import { SYNC_STATUS, type SyncStatus, subscribeToSyncStatus, syncEngine, syncEngineState } from '@/data/sync'

/** How sync goes, for whatever shows it. */
export function useSyncStatus() {
  // React calls `getStatus` bare, as it does `getProgress` below, so neither gets `syncEngine` as
  // its `this`. A snapshot has to stay identical until it changes: an object built on each call
  // would render without end.
  const status: SyncStatus = useSyncExternalStore(subscribeToSyncStatus, syncEngine.getStatus)
  const isOnline = useSyncExternalStore(subscribeToSyncStatus, () => syncEngineState.isOnline)
  const pendingCount = useSyncExternalStore(subscribeToSyncStatus, () => syncEngineState.pendingCount)
  const lastSyncError = useSyncExternalStore(subscribeToSyncStatus, () => syncEngineState.lastSyncError)
  const lockedCount = useSyncExternalStore(subscribeToSyncStatus, () => syncEngineState.lockedCount)
  const unreadableCount = useSyncExternalStore(subscribeToSyncStatus, () => syncEngineState.unreadableCount)
  const refusedFiles = useSyncExternalStore(subscribeToSyncStatus, () => syncEngineState.refusedFiles)
  const harmfulFiles = useSyncExternalStore(subscribeToSyncStatus, () => syncEngineState.harmfulFiles)
  const syncProgress = useSyncExternalStore(subscribeToSyncStatus, syncEngine.getProgress)
  return {
    status,
    /** There is a network, and the server doesn't answer. */
    isServerDown: isOnline && status === SYNC_STATUS.OFFLINE,
    pendingCount,
    syncProgress,
    lastSyncError,
    lockedCount,
    unreadableCount,
    refusedFiles,
    harmfulFiles,
  }
}
