import { type RefObject, useLayoutEffect, useRef, useState } from 'react'

/** Opens a popup one step after it came onto the page: one that is open at once has nothing to move from. */
export function useOpensAfterMount(isOpen: boolean): boolean {
  const [isMounted, setIsMounted] = useState(false)
  useLayoutEffect(() => setIsMounted(true), [])
  return isOpen && isMounted
}

let closing: Promise<unknown> = Promise.resolve()

/** Resolves once the popup that was closed last is out of sight: whoever does much work then lets it move smoothly. */
export const popupGone = (): Promise<unknown> => closing

/** Elements: more of them take so long to draw anew that nothing would move. */
const mostMoving = 300

/** A lifeless copy that plays the closing transition. Without motion it is gone at once, as is what holds a long list. */
function leaveCopy(layer: HTMLElement): void {
  if (layer.getElementsByTagName('*').length > mostMoving) return
  const copy = layer.cloneNode(true) as HTMLElement
  copy.inert = true
  copy.ariaHidden = 'true'
  // The page's keys rest while there is a dialog.
  for (const dialog of copy.querySelectorAll('[role$="dialog"]')) dialog.removeAttribute('role')
  document.body.append(copy)
  for (const part of copy.querySelectorAll<HTMLElement>('[data-open]')) {
    // The copy is open from the start, and moves from there.
    part.style.transition = 'none'
    void getComputedStyle(part).opacity
    part.style.transition = ''
    part.dataset.endingStyle = ''
  }
  // A spinner in the copy never ends.
  const motions = (copy.getAnimations?.({ subtree: true }) ?? []).filter(
    (motion) => motion instanceof CSSTransition,
  )
  if (!motions.length) copy.remove()
  else closing = Promise.allSettled(motions.map(({ finished }) => finished)).then(() => copy.remove())
}

/**
 * Gives a popup time to close; put the ref on its outermost element. Most dialogs and menus leave the page together
 * with the component that opened them.
 */
export function useClosingMotion(): RefObject<HTMLDivElement | null> {
  const layer = useRef<HTMLDivElement>(null)
  useLayoutEffect(
    () => () => {
      // A popup that was closed before moves by itself.
      if (layer.current?.querySelector('[data-open]')) leaveCopy(layer.current)
    },
    [],
  )
  return layer
}
