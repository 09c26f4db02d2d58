import { useCallback, useEffect, useState } from 'react'
import { getSyncQueueStatus, type SyncQueueStatus } from '@/data/integrity'

const onlineIntervalMs = 5000
const offlineIntervalMs = 30_000

/** What waits to be sent, read more often while the device is online. */
export function useOfflineQueueStatus() {
  const [queueStatus, setQueueStatus] = useState<SyncQueueStatus | null>(null)
  const [isLoading, setIsLoading] = useState(true)

  const refresh = useCallback(async () => {
    setIsLoading(true)
    setQueueStatus(await getSyncQueueStatus())
    setIsLoading(false)
  }, [])

  useEffect(() => {
    let interval: ReturnType<typeof setInterval> | undefined
    const readEvery = (intervalMs: number) => {
      clearInterval(interval)
      interval = setInterval(() => void refresh(), intervalMs)
      void refresh()
    }
    const handleOnline = () => readEvery(onlineIntervalMs)
    const handleOffline = () => readEvery(offlineIntervalMs)
    readEvery(navigator.onLine === false ? offlineIntervalMs : onlineIntervalMs)
    window.addEventListener('online', handleOnline)
    window.addEventListener('offline', handleOffline)
    return () => {
      clearInterval(interval)
      window.removeEventListener('online', handleOnline)
      window.removeEventListener('offline', handleOffline)
    }
  }, [refresh])

  return { queueStatus, isLoading, refresh }
}
