import { useEffect, useState } from 'react'

/** "45s", "12m", "3h"; null for no moment. */
export function relativeAge(time: string | null | undefined, now: number): string | null {
  const seconds = Math.max(0, Math.round((now - Date.parse(time ?? '')) / 1000))
  if (Number.isNaN(seconds)) return null
  if (seconds < 60) return `${seconds}s`
  return seconds < 3600 ? `${Math.floor(seconds / 60)}m` : `${Math.floor(seconds / 3600)}h`
}

export function useRelativeAge(time: string | null | undefined): string | null {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    if (!time) return
    const timer = setInterval(() => setNow(Date.now()), 30_000)
    return () => clearInterval(timer)
  }, [time])
  return relativeAge(time, now)
}
