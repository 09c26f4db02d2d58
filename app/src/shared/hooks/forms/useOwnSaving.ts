import { useEffect, useEffectEvent, useRef } from 'react'

const pause = 400

/**
 * Saves a form without a button once somebody pauses, and at the latest when form or page go away. Answers how to tell
 * that it was saved otherwise.
 */
export function useOwnSaving(isDue: boolean, values: unknown, save: () => unknown): () => void {
  const due = useRef(false)
  const saveNow = useEffectEvent(() => {
    if (due.current) save()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change begins the pause anew
  useEffect(() => {
    due.current = isDue
    if (!isDue) return
    const timer = setTimeout(() => saveNow(), pause)
    return () => clearTimeout(timer)
  }, [isDue, values])
  useEffect(() => {
    const flush = () => saveNow()
    window.addEventListener('pagehide', flush)
    return () => {
      window.removeEventListener('pagehide', flush)
      flush()
    }
  }, [])
  return () => {
    due.current = false
  }
}
