import { startTransition, useEffect, useState } from 'react'

/** Whoever types fast needs the time between two frames too. */
const pauseMs = 20

/**
 * A value for what nobody types in: it follows an edit once that is on the screen. `useDeferredValue` has React begin
 * before the frame is painted, and so costs a part of its time.
 */
export function useAfterFrame<Value>(value: Value): Value {
  const [settled, settle] = useState(() => value)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const frame = requestAnimationFrame(() => {
      timer = setTimeout(() => startTransition(() => settle(() => value)), pauseMs)
    })
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    }
  }, [value])
  return settled
}
