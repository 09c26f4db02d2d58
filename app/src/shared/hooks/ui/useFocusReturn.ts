import { type RefObject, useState } from 'react'

/**
 * Answers the `finalFocus` of a popup, from a component that comes and goes with it. Base UI itself notes where the focus
 * was only once a field with `autoFocus` has taken it, and would lose it then.
 */
export function useFocusReturn(
  popup: RefObject<HTMLElement | null>,
  /** False leaves the focus to the caller, true gives it back. */
  returnsFocus?: () => boolean | HTMLElement,
): () => boolean | HTMLElement {
  const [before] = useState(() => document.activeElement)
  return () => {
    const { activeElement } = document
    // Whoever closed the popup may have led on already.
    const hasMoved = activeElement !== document.body && !popup.current?.contains(activeElement)
    const answer = returnsFocus ? returnsFocus() : !hasMoved
    const isThere = before instanceof HTMLElement && before !== document.body && before.isConnected
    return answer === true && isThere ? before : answer
  }
}
