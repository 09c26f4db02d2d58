import { useEffect, useState } from 'react'

const calmMs = 300

/** A value that costs much to look through, once it has stopped changing; the first one at once. */
export function useCalmValue<T>(value: T): T {
  const [calm, setCalm] = useState(() => value)
  useEffect(() => {
    const timer = setTimeout(() => setCalm(() => value), calmMs)
    return () => clearTimeout(timer)
  }, [value])
  return calm
}
