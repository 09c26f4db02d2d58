import { useEffect, useEffectEvent, useRef } from 'react'
import { flushSync } from 'react-dom'

const pause = 400

/**
 * Saves a form without a button once somebody pauses, presses a button or Enter, and at the latest when form or page go
 * away. Answers how to tell that it was saved otherwise.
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
    // A button that needs what was just typed must find it saved. Enter in a field presses the form's button, too.
    const flushFirst = () => due.current && flushSync(flush)
    window.addEventListener('pagehide', flush)
    window.addEventListener('click', flushFirst, true)
    return () => {
      window.removeEventListener('pagehide', flush)
      window.removeEventListener('click', flushFirst, true)
      flush()
    }
  }, [])
  return () => {
    due.current = false
  }
}
