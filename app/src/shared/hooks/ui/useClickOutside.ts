/*
 * Listens on the document, so a press counts only if it bubbles up that far.
 */
import { type RefObject, useEffect } from 'react'

type Press = MouseEvent | TouchEvent

/** Calls back for every press outside the element and outside the ignored one. */
export function useClickOutside(
  ref: RefObject<HTMLElement | null>,
  handler: (event: Press) => void,
  ignoredRef?: RefObject<HTMLElement | null>,
): void {
  // A handler made anew on each render takes the listeners off and puts them back each time.
  useEffect(() => {
    const handlePress = (event: Press) => {
      const target = event.target as Node
      // While the element isn't mounted, nothing counts as outside. `contains` also holds for the
      // element itself.
      if (!ref.current || ref.current.contains(target) || ignoredRef?.current?.contains(target)) return
      handler(event)
    }
    document.addEventListener('mousedown', handlePress)
    document.addEventListener('touchstart', handlePress)
    return () => {
      document.removeEventListener('mousedown', handlePress)
      document.removeEventListener('touchstart', handlePress)
    }
  }, [ref, handler, ignoredRef])
}
