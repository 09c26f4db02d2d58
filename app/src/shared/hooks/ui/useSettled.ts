import { startTransition, useLayoutEffect, useState } from 'react'

/** A value as it last stood still: for long lists, which could not follow each step of a slider. */
export function useSettled<Value>(value: Value, calmMs = 150): Value {
  const [settled, settle] = useState(() => value)
  // An effect after the paint would be a task of its own with each step of a slider.
  useLayoutEffect(() => {
    const timer = setTimeout(() => startTransition(() => settle(() => value)), calmMs)
    return () => clearTimeout(timer)
  }, [value, calmMs])
  return settled
}
