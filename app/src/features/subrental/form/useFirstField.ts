import { type RefObject, useEffect } from 'react'

/** Whoever comes to a step by keyboard types at once. On touch screens that would bring up the keyboard. */
export function useFirstField(place: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    if (matchMedia('(pointer: coarse)').matches) return
    const { current } = place
    ;(current instanceof HTMLInputElement ? current : current?.querySelector('input'))?.focus()
  }, [place])
}
