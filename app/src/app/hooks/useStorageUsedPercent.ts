import { useEffect, useState } from 'react'
import { getStorageQuota } from '@/data/integrity'

const readAgainAfter = 5 * 60_000

/** How much of the room that the browser grants is taken; null until it is known. */
export function useStorageUsedPercent(): number | null {
  const [percent, setPercent] = useState<number | null>(null)
  useEffect(() => {
    const read = () => void getStorageQuota().then(({ percentage }) => setPercent(percentage))
    read()
    const timer = setInterval(read, readAgainAfter)
    return () => clearInterval(timer)
  }, [])
  return percent
}
