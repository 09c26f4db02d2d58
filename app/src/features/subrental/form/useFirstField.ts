import { type RefObject, useEffect, useState } from 'react'

/**
 * Whoever comes to a step by keyboard types at once. On touch screens that brings up their keyboard: only where the step
 * has nothing to show yet.
 */
export function useFirstField(place: RefObject<HTMLElement | null>, isEmpty = false): void {
  const [wasEmpty] = useState(isEmpty)
  useEffect(() => {
    if (!wasEmpty && matchMedia('(pointer: coarse)').matches) return
    const { current } = place
    ;(current instanceof HTMLInputElement ? current : current?.querySelector('input'))?.focus()
  }, [place, wasEmpty])
}
