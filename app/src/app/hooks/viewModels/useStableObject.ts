import { useRef } from 'react'
import { shallow } from 'zustand/shallow'

/** Keeps the same object until one of its fields changes, so that its readers render only then. */
export function useStableObject<T extends object>(next: T): T {
  const kept = useRef(next)
  if (!shallow(kept.current, next)) kept.current = next
  return kept.current
}
