import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import { getFreshSession } from '@/data/auth'

const lastsMs = 60 * 60_000
const warningMs = 300_000
const checkMs = 30_000
const inputs = ['pointerdown', 'keydown', 'wheel', 'touchstart'] as const

interface SessionExpirationOptions {
  isActive: boolean
  onExtended: () => void
  onExpired: () => void
}

/** Ends a session that was only meant for the moment when nobody has touched the page for an hour. */
export function useSessionExpiration({ isActive, onExtended, onExpired }: SessionExpirationOptions) {
  const lastInput = useRef(Date.now())
  const hasEnded = useRef(false)
  const [endsAt, setEndsAt] = useState<number | null>(null)
  const [now, setNow] = useState(Date.now)
  const showWarning = isActive && endsAt !== null

  const check = useEffectEvent(() => {
    // Without a network nobody could sign in again: that time does not count.
    if (navigator.onLine === false) lastInput.current = Date.now()
    const end = lastInput.current + lastsMs
    setNow(Date.now())
    if (Date.now() < end) setEndsAt(Date.now() >= end - warningMs ? end : null)
    else if (!hasEnded.current) {
      hasEnded.current = true
      onExpired()
    }
  })
  useEffect(() => {
    if (!isActive) return
    const note = () => {
      // A laptop may wake up long after the end: whoever opens it is not let in by their first touch.
      if (Date.now() < lastInput.current + lastsMs) lastInput.current = Date.now()
      else check()
    }
    // Once the warning stands, only an answer to it counts.
    if (!showWarning) {
      for (const name of inputs) window.addEventListener(name, note, { passive: true })
    }
    const timer = setInterval(check, checkMs)
    return () => {
      for (const name of inputs) window.removeEventListener(name, note)
      clearInterval(timer)
    }
  }, [isActive, showWarning])
  useEffect(() => {
    if (!showWarning) return
    const timer = setInterval(() => {
      setNow(Date.now())
      if (Date.now() >= endsAt) check()
    }, 1000)
    return () => clearInterval(timer)
  }, [showWarning, endsAt])

  const dismissWarning = useCallback(() => {
    lastInput.current = Date.now()
    setEndsAt(null)
  }, [])
  const extendSession = useCallback(async () => {
    const isExtended = await getFreshSession().then(
      () => true,
      () => false,
    )
    dismissWarning()
    if (isExtended) onExtended()
    return isExtended
  }, [dismissWarning, onExtended])

  const seconds = Math.max(0, Math.ceil(((endsAt ?? now) - now) / 1000))
  const formattedTimeRemaining = `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
  return { showWarning, formattedTimeRemaining, extendSession, dismissWarning }
}
