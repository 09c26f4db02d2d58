/*
 * Follows the sync engine's events and turns them into a loading flag and the latest progress
 * detail for projects. The flag starts from the engine's pending loads, and the end of the initial
 * load resets both.
 */
import { useEffect, useState } from 'react'
import { SYNC_EVENTS, syncEngine, syncEngineState } from '@/data/sync'

const isLoading = () => syncEngineState.pendingInitialLoads.has('projects')

/** Whether this user's projects are still being fetched from the cloud for the first time. */
export function useProjectsSyncStatus() {
  const [isProjectsSyncing, setIsSyncing] = useState(isLoading)
  const [projectsSyncProgress, setProgress] = useState<unknown>(null)

  useEffect(() => {
    const subscriptions = [
      syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, () => setIsSyncing(isLoading())),
      syncEngine.subscribe(SYNC_EVENTS.SYNC_PROGRESS, ({ detail }) => {
        // Progress of other types is ignored, so it cannot overwrite that of the projects.
        if (detail?.type === 'projects') setProgress(detail)
      }),
      syncEngine.subscribe(SYNC_EVENTS.INITIAL_LOAD, ({ detail }) => {
        if (detail?.type !== 'projects') return
        setIsSyncing(false)
        setProgress(null)
      }),
    ]
    return () => {
      for (const unsubscribe of subscriptions) unsubscribe()
    }
  }, [])
  return { isProjectsSyncing, projectsSyncProgress }
}
