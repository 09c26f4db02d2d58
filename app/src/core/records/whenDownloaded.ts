import { useSyncExternalStore } from 'react'
import { getCurrentUid, getOwnerUid } from '@/data/auth'
import { subscribeToSyncStatus, syncEngineState } from '@/data/sync'
import { hasFetchedAll } from '@/data/sync/listeners/initialLoads'

/**
 * Whether this device knows all that the person has. Until then another one may have made already what the application
 * makes by itself: whatever a new device writes would count as the later edit.
 */
export const isDownloaded = (): boolean =>
  !syncEngineState.currentUserUid || hasFetchedAll(syncEngineState.currentUserUid)

/** Whether nobody is signed in, or the records here are known to be theirs, and all of them are here. */
export const isAccountHere = (): boolean => !getCurrentUid() || (!!getOwnerUid() && isDownloaded())

export const useIsDownloaded = (): boolean => useSyncExternalStore(subscribeToSyncStatus, isDownloaded)

/** Whether a record that another device has may still come: on a new device, and until the server was heard after a start. */
const mayArrive = (): boolean =>
  !isDownloaded() || (syncEngineState.isOnline && syncEngineState.isProcessingOutbox)

export const useMayArrive = (): boolean => useSyncExternalStore(subscribeToSyncStatus, mayArrive)

const waitUntil = (isSo: () => boolean) =>
  new Promise<void>((resolve) => {
    if (isSo()) return resolve()
    const stop = subscribeToSyncStatus(() => {
      if (!isSo()) return
      stop()
      resolve()
    })
  })

/** Resolves once everything of the account is here. Also waits for a network, and for sync to begin. */
export const whenDownloaded = () => waitUntil(isDownloaded)

/**
 * Resolves once this device knows what others have written while it was away, or can't ask. Whoever writes by itself how
 * something stands would else contradict them.
 */
export const whenCaughtUp = () => waitUntil(() => !mayArrive())
