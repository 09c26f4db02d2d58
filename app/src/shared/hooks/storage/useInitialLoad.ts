import { useEffect, useState } from 'react'
import { SYNC_EVENTS, syncEngine, syncEngineState } from '@/data/sync'

/** Whether one kind of record is still being fetched from the cloud for the first time, and how far it is. */
export function useInitialLoad(type: string) {
  const [isLoading, setIsLoading] = useState(() => syncEngineState.pendingInitialLoads.has(type))
  const [progress, setProgress] = useState<unknown>(null)

  useEffect(() => {
    const subscriptions = [
      syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, () =>
        setIsLoading(syncEngineState.pendingInitialLoads.has(type)),
      ),
      syncEngine.subscribe(SYNC_EVENTS.SYNC_PROGRESS, ({ detail }) => {
        if (detail?.type === type) setProgress(detail)
      }),
      syncEngine.subscribe(SYNC_EVENTS.INITIAL_LOAD, ({ detail }) => {
        if (detail?.type !== type) return
        setIsLoading(false)
        setProgress(null)
      }),
    ]
    return () => {
      for (const unsubscribe of subscriptions) unsubscribe()
    }
  }, [type])
  return { isLoading, progress }
}
