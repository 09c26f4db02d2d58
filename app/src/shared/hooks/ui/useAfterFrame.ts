import { startTransition, useEffect, useState } from 'react'

/** Whoever types fast needs the time between two frames too. */
const pauseMs = 20

/**
 * A value for what nobody types in: it follows an edit once that is on the screen. `useDeferredValue` has React begin
 * before the frame is painted, and so costs a part of its time. `first` stands there until something is on the screen.
 */
export function useAfterFrame<Value>(value: Value, first = value): Value {
  const [settled, settle] = useState(() => first)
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
