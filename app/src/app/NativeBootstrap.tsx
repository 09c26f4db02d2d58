import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { reportError } from '@/shared/services/logger'
import { isNativePlatform } from '@/shared/services/native'

/** Connects the application with the phone around it. In a browser it loads nothing. */
export function NativeBootstrap() {
  const navigate = useNavigate()
  // The listeners live longer than one address.
  const latest = useRef(navigate)
  latest.current = navigate
  useEffect(() => {
    if (!isNativePlatform()) return
    const stop = new AbortController()
    import('./native/startShell').then(
      ({ startShell }) => startShell((to) => void latest.current(to as string), stop.signal),
      (error: unknown) =>
        reportError({ message: 'The phone shell was not connected', error, source: 'NativeBootstrap' }),
    )
    return () => stop.abort()
  }, [])
  return null
}
