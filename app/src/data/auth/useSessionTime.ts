import { useEffect, useState } from 'react'
import { useCurrentUid } from './authState'
import { readClaims, readStoredSession } from './storedSession'

/** When the server last renewed the session here, by its own clock: that of the device can't be earlier. */
export function useSessionTime(): string | null {
  const uid = useCurrentUid()
  const [time, setTime] = useState<string | null>(null)
  useEffect(() => {
    let isCurrent = true
    const read = async () => {
      const session = uid ? await readStoredSession() : null
      const { iat: seconds } = session ? readClaims(session.access_token) : {}
      if (isCurrent) setTime(typeof seconds === 'number' ? new Date(seconds * 1000).toISOString() : null)
    }
    // Without a readable token nobody knows a better time.
    read().catch(() => {})
    return () => {
      isCurrent = false
    }
  }, [uid])
  return time
}
