import { SYNC_EVENTS, syncEngine, syncEngineState } from '@/data/sync'

/** Until everything of this person is here, another device may have made already what the application makes by itself. */
export const whenDownloaded = () =>
  new Promise<void>((resolve) => {
    if (!syncEngineState.pendingInitialLoads.size) return resolve()
    const stop = syncEngine.subscribe(SYNC_EVENTS.INITIAL_LOADS_COMPLETE, () => {
      stop()
      resolve()
    })
  })
