import { useEffect, useState } from 'react'
import { getStorageHealth, type StorageHealth } from '@/data/integrity'

const intervalMs = 30_000

/** How the device's storage is doing; null until it has been read. */
export function useStorageHealth(): StorageHealth | null {
  const [health, setHealth] = useState<StorageHealth | null>(null)
  useEffect(() => {
    let isMounted = true
    const read = () =>
      void getStorageHealth().then((next) => {
        if (isMounted) setHealth(next)
      })
    read()
    const interval = setInterval(read, intervalMs)
    return () => {
      isMounted = false
      clearInterval(interval)
    }
  }, [])
  return health
}
