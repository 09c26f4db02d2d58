import { getSetting, setSetting } from '@/shared/services/settings'
import { syncEngine } from '../syncEngine'
import { SYNC_EVENTS, syncEngineState } from '../syncEngineState'
import { syncedKinds } from '../syncedKinds'

/** Whose records this browser has fetched before. */
const fetchedKey = 'sync.fetchedFor'

/** Whether everything that the person has in the cloud was here once. */
export const hasFetchedAll = (uid: string): boolean => getSetting(fetchedKey, '') === uid

const tell = (name: string, type?: string) =>
  syncEngine.eventTarget.dispatchEvent(new CustomEvent(name, { detail: { type } }))

/** On a new device, screens say that their records are on the way before they say that there are none. */
export function expectInitialLoads(uid: string): void {
  if (hasFetchedAll(uid)) return
  for (const { syncsAs } of syncedKinds()) syncEngineState.pendingInitialLoads.add(syncsAs)
}

/** The first exchange has ended; one that failed goes on later, and until then people work with what is there. */
export function endInitialLoads(uid: string, isComplete: boolean): void {
  const types = [...syncEngineState.pendingInitialLoads]
  if (isComplete) setSetting(fetchedKey, uid)
  if (!types.length) return
  syncEngineState.pendingInitialLoads.clear()
  for (const type of types) tell(SYNC_EVENTS.INITIAL_LOAD, type)
  tell(SYNC_EVENTS.INITIAL_LOADS_COMPLETE)
}
