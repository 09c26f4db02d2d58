import { getSetting, setSetting } from '@/shared/services/settings'
import { classifySyncError } from '../outbox/classifySyncError'
import { syncEngine, updatePublicStatus } from '../syncEngine'
import { SYNC_EVENTS, syncEngineState } from '../syncEngineState'
import { syncedKinds } from '../syncedKinds'

/** Name of the setting that says whose records this browser has fetched before. */
const fetchedKey = 'sync.fetchedFor'

/** Whether everything that the person has in the cloud was here once. */
export const hasFetchedAll = (uid: string): boolean => getSetting(fetchedKey, '') === uid

/** Whether the records of this browser belong to an account. */
export const hasSynced = (): boolean => getSetting(fetchedKey, '') !== ''

const tell = (name: string, type?: string) =>
  syncEngine.eventTarget.dispatchEvent(new CustomEvent(name, { detail: { type } }))

/**
 * From now on nothing is said to be synced before the server, or the leading tab, has said so. On a new device, screens
 * say that their records are on the way before they say that there are none.
 */
export function expectSync(uid: string): void {
  Object.assign(syncEngineState, { currentUserUid: uid, isProcessingOutbox: true })
  if (!hasFetchedAll(uid)) {
    for (const { syncsAs } of syncedKinds()) syncEngineState.pendingInitialLoads.add(syncsAs)
  }
  updatePublicStatus()
}

/** Shows everything as saved, as for somebody without an account: nothing travels any more, or ever did. */
export function endSync(): void {
  const { currentUserUid: uid } = syncEngineState
  Object.assign(syncEngineState, {
    currentUserUid: null,
    isProcessingOutbox: false,
    pendingCount: 0,
    progress: null,
    lockedCount: 0,
    unreadableCount: 0,
    damagedRecords: [],
    refusedFiles: [],
    harmfulFiles: [],
    lastSyncError: null,
  })
  if (uid) endInitialLoads(uid, false)
  updatePublicStatus()
}

/** Shows that the server could not be asked. */
export function showFailure(error: unknown): void {
  const { currentUserUid: uid } = syncEngineState
  Object.assign(syncEngineState, { isProcessingOutbox: false, lastSyncError: classifySyncError(error) })
  if (uid) endInitialLoads(uid, false)
  updatePublicStatus()
}

/** Ends the first exchange. One that failed goes on later, and until then people work with what is there. */
export function endInitialLoads(uid: string, isComplete: boolean): void {
  const types = [...syncEngineState.pendingInitialLoads]
  const isNews = isComplete && !hasFetchedAll(uid)
  if (isNews) setSetting(fetchedKey, uid)
  syncEngineState.pendingInitialLoads.clear()
  for (const type of types) tell(SYNC_EVENTS.INITIAL_LOAD, type)
  if (types.length || isNews) tell(SYNC_EVENTS.INITIAL_LOADS_COMPLETE)
}
